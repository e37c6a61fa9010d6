using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.App.Start;

/// <summary>Accounts that are opened in the same way.</summary>
public sealed class AccountOptionContainerModel : BaseContainerModel<AccountOptionModel>;

/// <inheritdoc cref="AccountOptionContainerModel"/>
public sealed class AccountOptionContainerViewModel
    : BaseContainerViewModel<AccountOptionViewModel, AccountOptionContainerModel, AccountOptionModel>;
