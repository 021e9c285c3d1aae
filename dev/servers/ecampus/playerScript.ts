/**
 * What the platform's own page of a question does by itself: it marks a changed answer, which a click that leads on saves
 * first, and when the time is up it posts the form as it stands. Things are put in order and terms are matched with the
 * mouse alone, and then lie in hidden fields.
 */
export const playerScript = `
function followDragging(form) {
  let held;
  form.addEventListener('mousedown', ({ target }) => (held = target.closest('.dd-item, .draggable')));
  form.addEventListener('mouseup', ({ target }) => {
    if (held?.matches('.dd-item')) target.closest('.dd-item')?.before(held);
    const area = held?.matches('.draggable') && target.closest('.droparea');
    if (!area) return;
    const [at, value] = [area, held].map(({ id }) => id.split('_')[1]);
    const field = Object.assign(document.createElement('input'), { type: 'hidden', name: 'matching[' + at + ']', value });
    area.querySelector('.ilMatchingQuestionTerm').replaceChildren(field);
  });
}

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
      const answer = () => new URLSearchParams(new FormData(form)).toString();
      const shown = answer();
      const look = () => {
        isChanged ||= answer() !== shown;
        document.querySelector('.ilTestAnswerStatusEditing').classList.toggle('hidden', !isChanged);
        return isChanged;
      };
      setInterval(look, 100);
      followDragging(form);
      form.addEventListener('click', (event) => {
        const link = event.target.closest('.ilTstNavElem[data-nextcmd]');
        if (!link || !look()) return;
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
