using Fieldmark.Game.App.Account;

namespace Fieldmark.Game.Frontend;

/// <summary>Who is at home, and in which season.</summary>
public sealed record FrontendScreenModel(PlayerProfile Player, string SeasonName, Action OnSettingsClicked);
