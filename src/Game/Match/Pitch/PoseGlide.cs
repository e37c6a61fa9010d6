namespace Fieldmark.Game.Match.Pitch;

/// <summary>Moves a card. Every order goes on from where the card is, so that it never jumps, whatever interrupts what.</summary>
sealed class PoseGlide
{
    readonly Component _owner;
    readonly Action<CardPose> _write;
    readonly Glide _share;
    CardPose _from, _to;
    float _lift;

    public PoseGlide(Component owner, Action<CardPose> write)
    {
        (_owner, _write) = (owner, write);
        _share = new Glide(owner, _ => write(Value), 1);
    }

    public CardPose Value =>
        CardPose.Lerp(_from, _to, _share.Value).Moved(Vector3.UnitZ * _lift * 4 * _share.Value * (1 - _share.Value));

    /// <summary>Where it will be in the end.</summary>
    public CardPose Target => _to;

    public void Set(CardPose pose)
    {
        (_from, _to) = (pose, pose);
        _share.Set(1);
    }

    /// <summary>Ends with the move, or when another order takes over. It is cancelled with its owner.</summary>
    /// <param name="lift">How high the way arches.</param>
    public async Task To(CardPose pose, float seconds, Func<float, float>? easing = null, float lift = 0, float delay = 0)
    {
        (_from, _to, _lift) = (Value, pose, lift);
        _share.Set(0);
        await _share.To(1, seconds, easing, delay);
        _owner.Destroyed.ThrowIfCancellationRequested();
    }

    /// <summary>Shifts the whole move at once, so that it ends at this point: a card follows the pointer while it rises.</summary>
    public void Carry(Vector3 centre)
    {
        var way = centre - _to.Centre;
        (_from, _to) = (_from.Moved(way), _to.Moved(way));
        _write(Value);
    }
}
