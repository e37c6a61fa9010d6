using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Utilities;

namespace Fieldmark.Client.Navigation;

/// <summary>Whose turn it is when several things want to open by themselves. The backend's commands come before all of them.</summary>
public enum PopupTurn
{
    /// <summary>A match that goes on without the player.</summary>
    Match,
    Tutorial,
    News,
    Review,
}

/// <summary>
/// Lets in what opens by itself: one thing at a time, and only while nothing else is open. It decides once a frame, after the player's
/// input, so nobody hears of it in the middle of a change that he has made himself.
/// </summary>
public sealed class PopupGate(SceneNavigator navigator) : Component, IPopupGate
{
    /// <summary>Seconds for which the way must have been free, so that whatever follows from the last popup is known.</summary>
    const double Pause = 0.05;

    sealed record Waiting(PopupTurn Turn, Action Open);

    readonly ReactiveProperty<bool> _isFree = new(true);
    readonly List<Waiting> _waiting = [];
    int _holds, _reservations;
    double _quietSince;

    /// <summary>No screen is changing, and nothing covers it or holds the gate. Commands are shown as soon as this is so.</summary>
    public IObservable<bool> IsFree => _isFree;

    /// <summary>Opens something when its turn has come, once for each time that it becomes due.</summary>
    public IDisposable OpenWhen(IObservable<bool> isDue, PopupTurn turn, Action open) => isDue.DistinctUntilChanged()
        .Select(now => now ? Observable.Create<bool>(_ => Wait(new Waiting(turn, open))) : Observable.Empty<bool>())
        .Switch().Subscribe();

    public IDisposable Hold()
    {
        _holds++;
        return Disposable.Create(() => _holds--);
    }

    /// <summary>Keeps the next turn for a command that is on its way, until the answer is disposed.</summary>
    public IDisposable Reserve()
    {
        _reservations++;
        return Disposable.Create(() => _reservations--);
    }

    /// <summary>Whether the player has the bare screen in front of him, and nothing is on its way.</summary>
    public bool IsClear => IsFreeNow && !navigator.HasPopup && _reservations == 0;

    bool IsFreeNow => navigator.IsAtRest && _holds == 0;

    protected override void LateUpdate()
    {
        if (_isFree.Value != IsFreeNow)
            _isFree.Value = IsFreeNow;
        if (!IsClear || _waiting.Count == 0)
            _quietSince = Runtime.Time.Now;
        else if (Runtime.Time.Now - _quietSince >= Pause)
            OpenNext();
    }

    IDisposable Wait(Waiting waiting)
    {
        _waiting.Add(waiting);
        return Disposable.Create(() => _waiting.Remove(waiting));
    }

    void OpenNext()
    {
        var next = _waiting.MinBy(waiting => waiting.Turn)!;
        _waiting.Remove(next);
        _quietSince = Runtime.Time.Now;
        next.Open();
    }
}
