namespace Fieldmark.Engine.Animation;

/// <summary>Plays clips on a view, one at a time, in game time.</summary>
public sealed class ClipPlayer(object view, params Clip[] clips) : Component
{
    TaskCompletionSource? _end;
    float _time;

    /// <summary>The clip that plays or played last.</summary>
    public Clip? Current { get; private set; }

    public bool IsPlaying => _end != null;

    /// <summary>1 is normal, 0 stands still, below 0 runs backwards.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>How much of the clip is done, from 0 to 1. Setting it shows that moment.</summary>
    public float NormalisedTime
    {
        get => Current is { Length: > 0 } ? _time / Current.Length : 0;
        set
        {
            if (Current == null)
                return;
            _time = value * Current.Length;
            Current.Apply(view, _time);
        }
    }

    public Clip? Find(string name) => Array.Find(clips, clip => clip.Name == name);

    /// <summary>
    /// Plays a clip, or the first of all, from its start. The task ends with the clip, or when something else is played or it is stopped.
    /// </summary>
    public Task Play(Clip? clip = null)
    {
        Stop();
        clip = Current = clip ?? clips.FirstOrDefault();
        if (clip == null)
            return Task.CompletedTask;
        _time = Speed < 0 ? clip.Length : 0;
        var end = _end = new TaskCompletionSource();
        clip.Apply(view, _time);
        clip.Raise(view, -1, 0);
        return end.Task;
    }

    public Task Play(string name)
    {
        if (Find(name) is { } clip)
            return Play(clip);
        Runtime.Log.Error($"There is no clip {name}.", Object);
        return Task.CompletedTask;
    }

    /// <summary>Leaves the view as it is.</summary>
    public void Stop()
    {
        var end = _end;
        _end = null;
        end?.TrySetResult();
    }

    /// <summary>Shows one moment of a clip without playing it.</summary>
    public void Sample(Clip clip, float time) => clip.Apply(view, time);

    protected override void Update()
    {
        if (!IsPlaying || Speed == 0 || Current is not { } clip)
            return;
        var (playing, before, last) = (_end, _time, Speed > 0 ? clip.Length : 0);
        _time = Math.Clamp(_time + Runtime.Time.Delta * Speed, 0, clip.Length);
        clip.Apply(view, _time);
        if (Speed > 0)
            clip.Raise(view, before, _time);
        // An event may have played something, be it the same clip.
        if (_time == last && _end == playing)
            Stop();
    }

    protected override void OnDestroy() => Stop();
}
