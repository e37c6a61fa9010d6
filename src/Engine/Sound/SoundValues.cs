namespace Fieldmark.Engine.Sound;

/// <summary>The parameters and states that sounds follow.</summary>
public sealed class SoundValues
{
    readonly Dictionary<uint, float> _parameters = [];
    readonly Dictionary<uint, uint> _states = [];

    /// <summary>A parameter that nobody has set is 100, the full volume.</summary>
    public float this[SoundId parameter]
    {
        get => _parameters.GetValueOrDefault(parameter.Value, 100);
        internal set => _parameters[parameter.Value] = value;
    }

    public bool Is(SoundId group, SoundId state) => _states.GetValueOrDefault(group.Value) == state.Value;

    internal void SetState(SoundId group, SoundId state) => _states[group.Value] = state.Value;
}
