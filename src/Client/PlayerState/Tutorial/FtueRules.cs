namespace Fieldmark.Client.PlayerState.Tutorial;

/// <summary>What the tutorial does to a button until <paramref name="InactiveStage"/> is completed.</summary>
/// <param name="ConfigPath">How the screen's controls ask for it.</param>
sealed record FtueButton(string ConfigPath, string InactiveStage, bool Highlight, bool Disabled);

/// <summary>
/// An explanation that is shown once: from the completion of all <paramref name="ActiveStages"/> until that of
/// <paramref name="InactiveStage"/>.
/// </summary>
/// <param name="Event">Reported when it was read.</param>
/// <param name="IsExternal">Whether that step lies beside the way that every new player takes.</param>
sealed record FtuePopup(string ConfigPath, string InactiveStage, string[] ActiveStages, string? Event = null, bool IsExternal = false);
