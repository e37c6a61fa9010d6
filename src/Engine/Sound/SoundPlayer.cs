using System.Collections.Concurrent;

namespace Fieldmark.Engine.Sound;

/// <summary>
/// Plays what the game's sound set says about an event. Silent until <see cref="Open"/>; a game that is never opened, as in tests,
/// only tells who listens to <see cref="Posted"/>.
/// </summary>
public sealed class SoundPlayer : IDisposable
{
    readonly Runtime _runtime;
    readonly ConcurrentDictionary<string, Lazy<SoundFile?>> _files = new();
    readonly List<Waiting> _waiting = [];
    readonly HashSet<uint> _unknown = [];
    readonly Dictionary<SoundLayer, (int Next, double Heard)> _tunes = [];
    readonly Dictionary<SoundLayer, (double Position, int Round)> _places = [];
    readonly CancellationTokenSource _closed = new();
    Dictionary<uint, SoundEvent> _events = [];
    Task<SoundDevice?>? _device;
    double _nextLook;
    bool _isLost;

    internal SoundPlayer(Runtime runtime)
    {
        _runtime = runtime;
        runtime.Paused += () => SetPaused(true);
        runtime.Resumed += () => SetPaused(false);
    }

    /// <summary>The sound set: what each event sounds like.</summary>
    public IReadOnlyCollection<SoundEvent> Events
    {
        get => _events.Values;
        set => _events = value.ToDictionary(e => SoundId.Hash(e.Name));
    }

    public SoundValues Values { get; } = new();

    /// <summary>Raised for every known event, heard or not.</summary>
    public event Action<SoundEvent, SceneObject?>? Posted;

    internal Mixer Mixer { get; } = new();

    internal bool IsOpen { get; private set; }

    string Folder => Path.Combine(_runtime.Device.Folders.Content, "sounds");

    /// <summary>
    /// Starts the loudspeakers and reads the short sounds, both in the background. Without loudspeakers the game is silent.
    /// </summary>
    public void Open()
    {
        if (_device != null)
            return;
        IsOpen = true;
        OpenDevice(() => SoundDevice.Open(Mixer)).ContinueWith(device =>
        {
            if (device is { IsCompletedSuccessfully: true, Result: not null })
                return;
            _runtime.Log.Warning("There is nothing to play sounds on; the game stays silent.");
            IsOpen = false;
        }, _closed.Token, TaskContinuationOptions.None, TaskScheduler.Default);
        // The first press should be heard at once, but the first pictures matter more.
        new Thread(() => Load(_events.Values.Where(e => !e.Loops)))
        {
            IsBackground = true, Priority = ThreadPriority.BelowNormal, Name = "Sounds",
        }.Start();
    }

    /// <summary>For tests: everything but the loudspeakers.</summary>
    internal void OpenWithoutDevice() => IsOpen = true;

    /// <summary>For recordings, which don't wait for a sound.</summary>
    internal void LoadAll() => Load(_events.Values);

    /// <summary>Plays an event, on behalf of an object if there is one. An unknown one is logged once and not heard.</summary>
    public void Post(SoundId id, SceneObject? on = null)
    {
        if (!_events.TryGetValue(id.Value, out var what))
        {
            if (_events.Count > 0 && _unknown.Add(id.Value))
                _runtime.Log.Warning($"There is no sound event {id}.", on);
            return;
        }
        Posted?.Invoke(what, on);
        if (!IsOpen)
            return;
        if (what.Stops != null)
            Stop(what.Stops, null, what.FadeOut);
        // What nobody could hear while the game was minimised, or there was no sound server, is not made up for afterwards.
        if (what.Layers.Length == 0 || ((_runtime.IsPaused || _isLost) && !what.Loops))
            return;
        if (IsLoaded(what))
            Start(what, on);
        else
            StartOnceLoaded(new Waiting(what, on));
    }

    /// <summary>Ends an event, everywhere or only where this object posted it.</summary>
    public void Stop(SoundId id, SceneObject? on = null, float fadeSeconds = 0.001f)
    {
        _waiting.RemoveAll(waiting => SoundId.Hash(waiting.Event.Name) == id.Value && (on == null || waiting.On == on));
        if (!_events.TryGetValue(id.Value, out var what))
            return;
        lock (Mixer.Gate)
            foreach (var voice in Mixer.Voices)
                if (voice.Event == what && (on == null || voice.Owner == on))
                {
                    if (what.GoesOn && !voice.IsEnding)
                        _places[voice.Layer] = voice.Place;
                    voice.End(fadeSeconds);
                }
    }

    public void SetParameter(SoundId parameter, float value)
    {
        if (Values[parameter] == value)
            return;
        Values[parameter] = value;
        Follow(0.05f);
    }

    /// <summary>Layers that depend on the state come and go over a second.</summary>
    public void SetState(SoundId group, SoundId state)
    {
        if (Values.Is(group, state))
            return;
        Values.SetState(group, state);
        Follow(1);
    }

    /// <summary>Ends what belongs to an object that is gone. Short sounds play on: a card's last sound is that of its going.</summary>
    internal void Update()
    {
        if (!IsOpen)
            return;
        LookAfterDevice();
        lock (Mixer.Gate)
            foreach (var voice in Mixer.Voices)
                if (voice is { IsFree: false, IsEnding: false, Event.Loops: true, Owner.IsDestroyed: true })
                    voice.End(0.1f);
    }

    /// <summary>A sound server that was restarted, or loudspeakers that were plugged in again, are found after a moment.</summary>
    void LookAfterDevice()
    {
        const double pause = 2;
        if (_device is not { IsCompletedSuccessfully: true, Result: var device } || _runtime.Time.UnscaledNow < _nextLook)
            return;
        // A machine that had none from the beginning isn't asked again and again.
        if (device == null && !_isLost)
            return;
        _nextLook = _runtime.Time.UnscaledNow + pause;
        _isLost = device == null || SoundDevice.IsLost;
        if (_isLost)
            OpenDevice(() => device == null ? SoundDevice.Open(Mixer) : device.Reopen());
    }

    Task<SoundDevice?> OpenDevice(Func<SoundDevice?> open)
    {
        _device = Task.Run(open);
        // The game may have been minimised while it opened.
        _device.ContinueWith(
            _ => _runtime.MainThread.Post(() => SetPaused(_runtime.IsPaused)), _closed.Token, TaskContinuationOptions.None,
            TaskScheduler.Default);
        return _device;
    }

    void Follow(float seconds)
    {
        lock (Mixer.Gate)
            foreach (var voice in Mixer.Voices)
                if (!voice.IsFree)
                {
                    voice.Follow(GainOf(voice.Event!, voice.Layer), seconds);
                    if (voice.Layer.Speed != null)
                        voice.Step = SpeedOf(voice.Layer, voice.File);
                }
    }

    void Start(SoundEvent what, SceneObject? on)
    {
        lock (Mixer.Gate)
        {
            Voice? oldest = null;
            var heard = 0;
            foreach (var voice in Mixer.Voices)
            {
                if (voice.Event != what || voice.IsEnding || voice.Layer != what.Layers[0])
                    continue;
                // Cards that land in the same frame sound like one, not like one that is far too loud.
                if (voice.Seconds < 0.015)
                    return;
                heard++;
                if (oldest == null || voice.Order < oldest.Order)
                    oldest = voice;
            }
            if (heard >= what.AtOnce)
                foreach (var voice in Mixer.Voices)
                    if (voice.Event == what && voice.Order == oldest!.Order)
                        voice.End(0.01f);
            var order = Mixer.NextOrder();
            foreach (var layer in what.Layers)
            {
                var choice = layer.Choose?.Invoke(Values) ?? Random.Shared.Next(layer.Files.Length);
                if (_files[layer.Files[Math.Clamp(choice, 0, layer.Files.Length - 1)]].Value is { } file)
                    Mixer.Take().Begin(
                        what, layer, file, on, order, GainOf(what, layer), SpeedOf(layer, file) * NextNote(layer),
                        _places.GetValueOrDefault(layer));
            }
        }
    }

    float NextNote(SoundLayer layer)
    {
        const double pause = 1.5;
        if (layer.Tune is not { } tune)
            return 1;
        var now = _runtime.Time.UnscaledNow;
        var place = _tunes.GetValueOrDefault(layer);
        var note = now - place.Heard > pause ? 0 : Math.Min(place.Next, tune.Length - 1);
        _tunes[layer] = (note + 1, now);
        return tune[note];
    }

    float GainOf(SoundEvent what, SoundLayer layer) => layer.Volume * (layer.Gain?.Invoke(Values) ?? 1) * what.Bus.Gain(Values);

    double SpeedOf(SoundLayer layer, SoundFile file) =>
        (double)file.Rate / Mixer.Rate * (layer.Speed?.Invoke(Values) ?? 1) * (1 + layer.Vary * (Random.Shared.NextSingle() * 2 - 1));

    bool IsLoaded(SoundEvent what)
    {
        foreach (var layer in what.Layers)
            foreach (var file in layer.Files)
                if (!_files.TryGetValue(file, out var loaded) || !loaded.IsValueCreated)
                    return false;
        return true;
    }

    void StartOnceLoaded(Waiting waiting)
    {
        _waiting.Add(waiting);
        Task.Run(() =>
        {
            foreach (var layer in waiting.Event.Layers)
                foreach (var file in layer.Files)
                    Load(file);
            _runtime.MainThread.Post(() =>
            {
                // It may have been stopped meanwhile.
                if (_waiting.Remove(waiting) && IsOpen)
                    Start(waiting.Event, waiting.On);
            });
        });
    }

    void Load(IEnumerable<SoundEvent> events)
    {
        foreach (var file in events.SelectMany(e => e.Layers).SelectMany(layer => layer.Files))
            if (!_closed.IsCancellationRequested)
                Load(file);
    }

    SoundFile? Load(string name) => _files.GetOrAdd(name, static (name, player) => new Lazy<SoundFile?>(() =>
    {
        try
        {
            return SoundFile.Load(Path.Combine(player.Folder, name + ".ogg"));
        }
        catch (Exception e)
        {
            player._runtime.Log.Error($"The sound {name} can't be played: {e.Message}");
            return null;
        }
    }), this).Value;

    void SetPaused(bool paused)
    {
        if (_device is { IsCompletedSuccessfully: true, Result: { } device })
            device.IsPaused = paused;
    }

    public void Dispose()
    {
        _closed.Cancel();
        IsOpen = false;
        _device?.ContinueWith(static device =>
        {
            if (device.IsCompletedSuccessfully)
                device.Result?.Dispose();
        }, TaskScheduler.Default).Wait(1000);
    }

    sealed record Waiting(SoundEvent Event, SceneObject? On);
}
