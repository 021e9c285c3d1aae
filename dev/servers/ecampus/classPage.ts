import { html, type Html } from '../html';
import type { ClassPage } from '../life/classPages';

const paragraph = (text: string): Html => html`<div class="ilc_text_block_Standard">${text}</div>`;

/** Written by people in the platform's page editor, above what the group holds. */
export const authored = ({ facts, notices }: ClassPage): Html =>
  html`<div class="ilc_page_cont_PageContainer">
    <div class="ilc_page_Page">
      <h2 class="ilc_heading2_Headline2">Willkommen in eurer Klasse</h2>
      <div class="ilc_section_Confirmation ilc_section_ca">${facts.map((line) => html`${line}<br />`)}</div>
      <div class="ilc_section_Mnemonic">
        <p class="ilc_text_block_Standard"><span class="ilc_text_inline_Strong">-----</span></p>
        ${notices.map((notice, at) => [at > 0 ? paragraph('-----') : '', ...notice.map(paragraph)])}
      </div>
      <div style="clear:both;"><!--Break--></div>
    </div>
  </div>`;
