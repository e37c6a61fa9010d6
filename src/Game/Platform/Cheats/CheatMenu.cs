namespace Fieldmark.Game.Platform.Cheats;

/// <summary>The developer menu on the screen. An entry closes it by switching it off.</summary>
public sealed class CheatMenu : Component;
