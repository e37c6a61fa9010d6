using Fieldmark.Engine.Sound;

namespace Fieldmark.Client.Kit.Audio;

/// <summary>What the menus' music begins and ends with.</summary>
public sealed record MusicConfig(SoundId MenuStartAudioEvent, SoundId MenuEndAudioEvent);
