/*
 * Press and release sound while the DraggableElement on the same object is enabled; leaving sounds
 * through a subscription to its DragState. Awake finds the element, Start subscribes and OnDestroy
 * ends the subscription. Without such an element nothing is heard.
 */
using System.Reactive.Linq;
using Fieldmark.Engine.Dragging;
using Fieldmark.Engine.Sound;

namespace Fieldmark.Game.Match;

/// <summary>Lets something that can be dragged be heard: when it is touched, when a drag leaves it, and when it is let go.</summary>
public sealed class DragAudio : Component, IPointerPress, IPointerRelease
{
    DraggableElement? _draggableElement;
    IDisposable? _following;

    public SoundId? TapAudioEvent { get; set; }

    public SoundId? DragAudioEvent { get; set; }

    public SoundId? ReleaseAudioEvent { get; set; }

    public void OnPress(PointerData pointer) => PostIfEnabled(TapAudioEvent);

    public void OnRelease(PointerData pointer) => PostIfEnabled(ReleaseAudioEvent);

    protected override void Awake() => _draggableElement = Object.Get<DraggableElement>();

    /// <summary>
    /// Sounds once per exit: in, out, out, in, out gives two sounds. A null pointer counts as not
    /// having left, so the next drag can sound again.
    /// </summary>
    protected override void Start() => _following = _draggableElement?.DragState
        .Select(pointer => pointer != null && pointer.Over != Object)
        .DistinctUntilChanged()
        .Where(hasLeft => hasLeft)
        .Subscribe(_ => this.PostSound(DragAudioEvent));

    protected override void OnDestroy() => _following?.Dispose();

    void PostIfEnabled(SoundId? sound)
    {
        if (_draggableElement is { Enabled: true })
            this.PostSound(sound);
    }
}
