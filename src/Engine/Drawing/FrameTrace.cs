using System.Runtime.InteropServices;

namespace Fieldmark.Engine.Drawing;

/// <summary>
/// Tells whether a frame would show what the last one showed, without drawing it and without any screen having to say so: the scenes
/// draw into a recording, and two recordings are compared byte for byte. Pictures and texts would be copied into it whole, so they are
/// only noted; whoever draws one past the <see cref="Painter"/> is compared all the same, but slowly.
/// </summary>
public sealed unsafe class FrameTrace : IDisposable
{
    const string Skia = "libSkiaSharp";

    readonly SKPictureRecorder _recorder = new();
    readonly SKPaint _plain = new();
    List<object?> _things = [], _formerThings = [];
    List<byte> _bytes = [], _formerBytes = [];
    bool _differs = true;

    /// <summary>How many bytes the last frame took to describe.</summary>
    public int Size => _formerBytes.Count;

    /// <summary>Whether the present frame differs from the one that was asked about last.</summary>
    public bool HasChanged(Runtime runtime)
    {
        var window = runtime.Stage.Window;
        Note(window);
        runtime.Trace(_recorder.BeginRecording(SKRect.Create(window)), this);
        KeepRecording();

        var hasChanged = _differs || !HasSameThings()
            || !CollectionsMarshal.AsSpan(_bytes).SequenceEqual(CollectionsMarshal.AsSpan(_formerBytes));
        (_things, _formerThings, _bytes, _formerBytes, _differs) = (_formerThings, _things, _formerBytes, _bytes, false);
        _things.Clear();
        _bytes.Clear();
        return hasChanged;
    }

    /// <summary>The frame counts as changed whatever it holds: a picture is yet to be made, or the window has lost the last one.</summary>
    public void Differs() => _differs = true;

    /// <summary>Something that never changes stands here, drawn into this place with this paint.</summary>
    public void Note(object? thing, SKCanvas canvas, SKRect place, SKPaint? paint = null)
    {
        _things.Add(thing);
        // The canvas knows matrix, clip and layers, and would drop those that nothing is drawn in.
        canvas.DrawRect(place, paint ?? _plain);
    }

    /// <summary>A value that the picture depends on.</summary>
    public void Note<T>(T value) where T : unmanaged => _bytes.AddRange(MemoryMarshal.AsBytes(new ReadOnlySpan<T>(in value)));

    public void Dispose()
    {
        _recorder.Dispose();
        _plain.Dispose();
    }

    /// <summary>Past the library's wrappers, which would leave garbage in every frame.</summary>
    void KeepRecording()
    {
        var picture = EndRecording(_recorder.Handle);
        var data = Serialise(picture);
        _bytes.AddRange(new ReadOnlySpan<byte>(BytesOf(data), (int)SizeOf(data)));
        ReleaseData(data);
        ReleasePicture(picture);
    }

    bool HasSameThings() =>
        CollectionsMarshal.AsSpan(_things).SequenceEqual(CollectionsMarshal.AsSpan(_formerThings), ReferenceEqualityComparer.Instance);

    [DllImport(Skia, EntryPoint = "sk_picture_recorder_end_recording")]
    static extern nint EndRecording(nint recorder);

    [DllImport(Skia, EntryPoint = "sk_picture_serialize_to_data")]
    static extern nint Serialise(nint picture);

    [DllImport(Skia, EntryPoint = "sk_picture_unref")]
    static extern void ReleasePicture(nint picture);

    [DllImport(Skia, EntryPoint = "sk_data_get_data")]
    static extern byte* BytesOf(nint data);

    [DllImport(Skia, EntryPoint = "sk_data_get_size")]
    static extern nuint SizeOf(nint data);

    [DllImport(Skia, EntryPoint = "sk_data_unref")]
    static extern void ReleaseData(nint data);
}
