import type { AppConfiguration } from '~/core/models/app-configuration';

interface SupportSection {
  /** Where the button leads; a section without an address doesn't show. */
  address: string;
  description: string;
  label: string;
  icon?: string;
  isMain?: boolean;
  /** Mail links open by themselves on every platform. */
  isMail?: boolean;
}

export function supportSections(configuration: AppConfiguration) {
  const sections: SupportSection[] = [
    {
      address: configuration.supportTicketSubmitUrl ?? '',
      description: 'HELP_PANEL.NEW_SUPPORT_REQUEST.DESCRIPTION',
      label: 'HELP_PANEL.NEW_SUPPORT_REQUEST.BUTTON_TEXT',
      isMain: true,
    },
    {
      address: configuration.supportTicketStatusUrl ?? '',
      description: 'HELP_PANEL.SUPPORT_REQUEST_STATUS.DESCRIPTION',
      label: 'HELP_PANEL.SUPPORT_REQUEST_STATUS.BUTTON_TEXT',
    },
    {
      address: configuration.supportKnowledgebaseUrl ?? '',
      description: 'HELP_PANEL.KNOWLEDGE_BASE.DESCRIPTION',
      label: 'HELP_PANEL.KNOWLEDGE_BASE.BUTTON_TEXT',
      icon: 'school',
    },
    {
      address: mailLink(configuration.supportEmailAddress),
      description: 'HELP_PANEL.EMAIL_SUPPORT.DESCRIPTION',
      label: 'HELP_PANEL.EMAIL_SUPPORT.BUTTON_TEXT',
      icon: 'email',
      isMail: true,
    },
  ];
  return sections.filter(({ address }) => address);
}

function mailLink(address?: string) {
  return address ? `mailto:${address}` : '';
}
