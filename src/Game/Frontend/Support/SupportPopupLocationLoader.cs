using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Platform;

namespace Fieldmark.Game.Frontend.Support;

/// <summary>Leads to the help desk.</summary>
public sealed class SupportPopupLocationLoader : BaseScreenLocationLoader<SupportPopupViewModel, SupportPopupModel>
{
    IHelpdeskService _helpdesk = null!;

    void Initialise(IHelpdeskService helpdesk) => _helpdesk = helpdesk;

    // The help desk opens the conversation that is going on, or a new one.
    protected override Task<IObservable<SupportPopupModel>?> CreateModel(Parameters? parameters) =>
        AtOnce(new SupportPopupModel(() => _helpdesk.ShowFaqs(), ShowConversation, ShowConversation));

    void ShowConversation() => _helpdesk.ShowConversation();
}
