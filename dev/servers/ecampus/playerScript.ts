/**
 * What the platform's own page of a question does by itself: a click that leads on saves a changed answer first, and
 * when the time is up it posts the form as it stands.
 */
export const playerScript = `
window.il = {
  TestPlayerQuestionEditControl: {
    init({ isAnswerChanged, saveOnTimeReachedUrl }) {
      const form = document.getElementById('taForm');
      let isChanged = isAnswerChanged;
      const post = (action, fields = {}) => {
        for (const [name, value] of Object.entries(fields)) {
          form.append(Object.assign(document.createElement('input'), { type: 'hidden', name, value }));
        }
        form.action = action;
        form.submit();
      };
      form.addEventListener('input', () => (isChanged = true));
      form.addEventListener('click', (event) => {
        const link = event.target.closest('.ilTstNavElem[data-nextcmd]');
        if (!link || !isChanged) return;
        event.preventDefault();
        post(form.action + '&test_answer_changed=1', {
          test_player_navigation_url: link.getAttribute('href'),
          'cmd[submitSolution]': 'Save',
        });
      });
      if (!document.getElementById('timeleft')) return;
      const { server_date, test_end, test_start, test_time_min, test_time_sec } = window;
      const ends = [test_start + test_time_min * 60 + test_time_sec, ...(test_end > 0 ? [test_end] : [])];
      setTimeout(() => post(saveOnTimeReachedUrl), (Math.min(...ends) - server_date) * 1000);
    },
  },
};
`;
