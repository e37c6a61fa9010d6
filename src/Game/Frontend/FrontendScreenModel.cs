using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend;

/// <summary>Who is at home, and in which season.</summary>
public sealed record FrontendScreenModel(PlayerNameplateModel Player, string SeasonName, Action OnSettingsClicked);
