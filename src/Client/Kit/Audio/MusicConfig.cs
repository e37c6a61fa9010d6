using Fieldmark.Engine.Sound;

namespace Fieldmark.Client.Ui.Audio;

/// <summary>What the menus' music begins and ends with.</summary>
public sealed record MusicConfig(SoundId MenuStartAudioEvent, SoundId MenuEndAudioEvent);
