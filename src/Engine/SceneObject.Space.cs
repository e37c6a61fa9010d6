using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine;

/// <summary>
/// How an object is turned and scaled, and where its points land on the stage. An object is flat; in a part of the tree below a
/// <see cref="Perspective"/> it can also be raised above the ground and turned about any axis.
/// </summary>
public sealed partial class SceneObject
{
    /// <summary>Room for everything that may be drawn by something that knows no bounds.</summary>
    internal static readonly SKRect Everywhere = new(-1e6f, -1e6f, 1e6f, 1e6f);

    Vector3 _scale = Vector3.One;
    Quaternion _rotation = Quaternion.Identity;
    float _elevation;
    Matrix4x4 _turn = Matrix4x4.Identity;
    bool _isPlain = true, _boundsKnown, _drawablesKnown, _isTarget;
    SKRect _bounds;
    Graphic[] _graphics = [];
    DrawEffect[] _effects = [];
    Perspective? _perspective;

    public Vector3 Scale
    {
        get => _scale;
        set => Turn(ref _scale, value);
    }

    public Quaternion Rotation
    {
        get => _rotation;
        set => Turn(ref _rotation, value);
    }

    /// <summary>Turn on the spot in degrees, clockwise.</summary>
    public float Angle
    {
        get => float.RadiansToDegrees(2 * MathF.Atan2(_rotation.Z, _rotation.W));
        set => Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(value));
    }

    /// <summary>Height above the ground of a perspective part of the tree.</summary>
    public float Elevation
    {
        get => _elevation;
        set => Turn(ref _elevation, value);
    }

    /// <summary>The pivot in the parent's space, with the elevation as its depth.</summary>
    public Vector3 LocalPosition
    {
        get => new(Corner + _pivot * _size, _elevation);
        set
        {
            Position += new Vector2(value.X, value.Y) - (Corner + _pivot * _size);
            Elevation = value.Z;
        }
    }

    /// <summary>Takes points of this object to the space of its parent.</summary>
    public Matrix4x4 ToParent
    {
        get
        {
            var corner = Corner;
            if (_isPlain)
                return Matrix4x4.CreateTranslation(corner.X, corner.Y, 0);
            var pivot = _pivot * _size;
            return Matrix4x4.CreateTranslation(-pivot.X, -pivot.Y, 0) * _turn
                * Matrix4x4.CreateTranslation(corner.X + pivot.X, corner.Y + pivot.Y, _elevation);
        }
    }

    /// <summary>Takes points of this object to the stage, or to the space of the ancestor that is named.</summary>
    public Matrix4x4 ToStage(SceneObject? upTo = null)
    {
        var matrix = Matrix4x4.Identity;
        for (var at = this; at != null && at != upTo; at = at.Parent)
            matrix = at == this ? at.ToParent : matrix * at.ChildSpace * at.ToParent;
        return upTo != null && upTo != this ? matrix * upTo.ChildSpace : matrix;
    }

    /// <summary>Where a point of this object lies on the stage.</summary>
    public Vector2 ToStage(Vector2 point) => Projection.Map(ToStage(), point);

    /// <summary>Which point of this object lies under a point of the stage.</summary>
    public Vector2 FromStage(Vector2 point) => Projection.Unmap(ToStage(), point, out var local) ? local : new Vector2(float.NaN);

    /// <summary>Where the middle of this object lies on the stage.</summary>
    public Vector2 StageMiddle => ToStage(Size / 2);

    /// <summary>The smallest upright rectangle of the stage that holds this object.</summary>
    public SKRect StageRect => Projection.Map(ToStage(), Rect);

    internal List<SceneObject> ChildList => _children;

    /// <summary>Like <see cref="ToParent"/> followed by the parent's matrix, but cheap where nothing is turned.</summary>
    internal void GetMatrix(in Matrix4x4 parent, out Matrix4x4 matrix)
    {
        if (!_isPlain)
        {
            matrix = ToParent * parent;
            return;
        }
        var corner = Corner;
        matrix = parent;
        matrix.M41 += corner.X * parent.M11 + corner.Y * parent.M21;
        matrix.M42 += corner.X * parent.M12 + corner.Y * parent.M22;
        matrix.M43 += corner.X * parent.M13 + corner.Y * parent.M23;
        matrix.M44 += corner.X * parent.M14 + corner.Y * parent.M24;
    }

    /// <summary>What the children's space is multiplied with before it becomes this object's own.</summary>
    internal Matrix4x4 ChildSpace => Perspective is { Enabled: true } perspective ? perspective.Matrix : Matrix4x4.Identity;

    internal Perspective? Perspective
    {
        get
        {
            FindDrawables();
            return _perspective;
        }
    }

    internal ReadOnlySpan<Graphic> Graphics
    {
        get
        {
            FindDrawables();
            return _graphics;
        }
    }

    internal ReadOnlySpan<DrawEffect> Effects
    {
        get
        {
            FindDrawables();
            return _effects;
        }
    }

    /// <summary>Whether a pointer can meet this object itself.</summary>
    internal bool IsTarget
    {
        get
        {
            FindDrawables();
            return _isTarget;
        }
    }

    /// <summary>Everything that this object and what lies below it may draw or catch, in its own space.</summary>
    internal SKRect Bounds
    {
        get
        {
            if (!_boundsKnown)
            {
                _bounds = FindBounds();
                _boundsKnown = true;
            }
            return _bounds;
        }
    }

    /// <summary>A parent's bounds are never known while those of an active child are not, so the walk can stop early.</summary>
    internal void InvalidateBounds()
    {
        for (var at = this; at is { _boundsKnown: true }; at = at.Parent)
            at._boundsKnown = false;
    }

    void DrawablesChanged()
    {
        _drawablesKnown = false;
        InvalidateBounds();
    }

    void FindDrawables()
    {
        if (_drawablesKnown)
            return;
        _drawablesKnown = true;
        _graphics = _components.OfType<Graphic>().ToArray();
        _effects = _components.OfType<DrawEffect>().ToArray();
        _perspective = Get<Perspective>();
        _isTarget = _components.Any(static c => c is IPointerTarget);
    }

    SKRect FindBounds()
    {
        if (Perspective != null)
            return Everywhere;
        var bounds = SKRect.Empty;
        if (_isTarget)
            bounds = HitArea.Of(this);
        foreach (var graphic in _graphics)
            if (graphic.Enabled)
                bounds = Projection.Union(bounds, graphic.GetBounds());
        foreach (var child in _children)
        {
            if (!child._active)
                continue;
            var inner = child.Bounds;
            if (inner.IsEmpty)
                continue;
            if (inner.Width >= Everywhere.Width)
                bounds = Everywhere;
            else if (child._isPlain)
                bounds = Projection.Union(
                    bounds, SKRect.Create(child.Corner.X + inner.Left, child.Corner.Y + inner.Top, inner.Width, inner.Height));
            else
                bounds = Projection.Union(bounds, Projection.Map(child.ToParent, inner));
        }
        foreach (var effect in _effects)
            if (effect.Enabled)
                bounds = effect.Adjust(bounds);
        return bounds;
    }

    void Turn<T>(ref T field, T value) where T : IEquatable<T>
    {
        if (field.Equals(value))
            return;
        field = value;
        _isPlain = _scale == Vector3.One && _rotation == Quaternion.Identity && _elevation == 0;
        _turn = Matrix4x4.CreateScale(_scale) * Matrix4x4.CreateFromQuaternion(_rotation);
        Parent?.InvalidateBounds();
    }
}
