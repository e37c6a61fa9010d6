using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.IO.Hashing;
using Fieldmark.Art;
using Fieldmark.Backend.Storage;
using Fieldmark.Backend.World;
using Microsoft.Extensions.Logging;

namespace Fieldmark.Backend.Files;

/// <summary>All pictures of the game. Each is drawn when somebody first wants it and then kept on the disk.</summary>
sealed class PictureFiles : ILiveFileSource
{
    // Clients that fetch the list now still want pictures for what begins soon.
    const int PeriodsAhead = 2;

    // Milliseconds between two pictures that still belong to the same screen full of them.
    const long Quiet = 500;

    // Piles of gold, and what printed cards are sent in. The client knows most of these by name.
    static readonly string[] StoreItems =
        ["GOLD_S", "GOLD_M", "GOLD_L", "MagneticCase", "FieldmarkBox", "PennySleeve", "TopLoader", "SliderBox"];

    readonly GameWorld _world;
    readonly TimeProvider _time;
    readonly ILogger _log;
    readonly string _folder;
    readonly SpareRoom _room;
    readonly Daily<Dictionary<string, Picture>> _pictures;
    readonly ConcurrentDictionary<string, Lazy<byte[]>> _drawing = [];
    readonly SemaphoreSlim _drawers = new(Environment.ProcessorCount);
    long _lastRead = -Quiet;

    public PictureFiles(GameWorld world, LocalBackendOptions options, ILogger<PictureFiles> log)
    {
        _world = world;
        _log = log;
        _time = options.Time;
        _folder = FolderIn(options);
        _room = new(_folder, options);
        _pictures = new(_time, () => List().ToDictionary(picture => picture.Name));
    }

    /// <summary>Without it pictures are drawn whenever somebody wants them, and not kept.</summary>
    public bool HasRoom => _room.HasRoom;

    /// <summary>The pictures that are worth drawing before anybody asks. The game draws portraits like these by itself.</summary>
    public IEnumerable<string> Expected =>
        _pictures.Value.Values.Where(static picture => picture.Kind != PictureKind.Portrait).Select(static picture => picture.Name);

    public IEnumerable<LiveFile> Files => _pictures.Value.Values.Select(picture =>
        new LiveFile(picture.Name, picture.Tag, LivePictures.Format(picture.Kind).Bytes, false, () => Read(picture)));

    /// <summary>
    /// Somebody is looking at new pictures. Drawing others meanwhile would hold theirs up, since some of the work can't be shared out.
    /// </summary>
    public bool IsBusy => Environment.TickCount64 - Interlocked.Read(ref _lastRead) < Quiet;

    public static string NameOfCard(string cardId) => LivePictures.Format(PictureKind.Character).Name(cardId);

    public static CardFacts FactsOf(Card card) => new(
        card.Id, card.FirstName, card.SecondName, card.Club, (FieldPosition)card.Position, (int)card.Tier,
        card.Variant?.Limit() ?? 0, card.Abilities.Count > 0, card.Season, card.Wave == CardWave.T15 ? WaveInks.Lantern : null);

    /// <summary>To be called before the backend saves anything, and again and again.</summary>
    public static void GiveBackRoom(LocalBackendOptions options)
    {
        try
        {
            new SpareRoom(FolderIn(options), options).GiveBack();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            options.Log?.CreateLogger(nameof(PictureFiles)).LogWarning(failure, "Pictures could not make room");
        }
    }

    /// <summary>Draws a picture on the calling thread, if there is one of that name and it has not been drawn yet.</summary>
    public void Draw(string name)
    {
        // Nobody waits for this one: on a busy machine it may take very long, since it is done with the lowest priority.
        if (_pictures.Value.TryGetValue(name, out var picture) && !File.Exists(PathOf(picture)))
            DrawAndKeep(picture);
    }

    /// <summary>Removes what earlier versions have drawn, and what a crash has left half written.</summary>
    public void CleanUp()
    {
        if (!Directory.Exists(_folder))
            return;
        var known = _pictures.Value.Values.Select(PathOf).ToHashSet();
        foreach (var path in Directory.EnumerateFiles(_folder).Where(path => !known.Contains(path)))
            File.Delete(path);
    }

    IEnumerable<Picture> List()
    {
        foreach (var cosmetic in Cosmetics.All)
            yield return new Picture(Enum.Parse<PictureKind>(cosmetic.Kind.ToString()), cosmetic.Id);
        foreach (var card in _world.Cards.Values)
        {
            yield return new Picture(PictureKind.Character, card.Id, FactsOf(card));
            yield return new Picture(PictureKind.Portrait, card.Id, FactsOf(card));
        }
        foreach (var pack in Packs.All)
            yield return new Picture(PictureKind.Pack, pack.Id);
        foreach (var currency in new[] { Currencies.Gold, Currencies.Ticket })
        {
            yield return new Picture(PictureKind.Currency, currency);
            yield return new Picture(PictureKind.CurrencyLarge, currency);
        }
        foreach (var item in StoreItems)
            yield return new Picture(PictureKind.StoreItem, item);
        foreach (var section in Store.Sections)
            yield return new Picture(PictureKind.StoreBanner, section.Id);
        var now = _time.GetUtcNow();
        foreach (var offer in Store.Offers(now).Where(offer => offer.Goods.Length > 1))
            yield return new Picture(PictureKind.BundleVisual, offer.Id);
        var period = EventPeriod.At(now).Number;
        for (var number = period - 1; number <= period + PeriodsAhead; number++)
        {
            foreach (var kind in new[] { PictureKind.Pass, PictureKind.PassLarge, PictureKind.PassImage })
                yield return new Picture(kind, new EventPeriod(number).PassId);
        }
    }

    static string FolderIn(LocalBackendOptions options) => Path.Combine(options.Folder, "pictures");

    string PathOf(Picture picture) => Path.Combine(_folder, picture.Tag.Trim('"') + ".png");

    async ValueTask<ReadOnlyMemory<byte>> Read(Picture picture)
    {
        Interlocked.Exchange(ref _lastRead, Environment.TickCount64);
        if (await ReadKept(PathOf(picture)) is { } kept)
            return kept;
        await _drawers.WaitAsync();
        try
        {
            // On a thread of its own: those of the pool answer everybody's calls, and somebody may want all pictures at once.
            return await Task.Factory.StartNew(
                () => Draw(picture), CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
        }
        finally
        {
            _drawers.Release();
        }
    }

    /// <summary>None when it has not been drawn yet, or has been damaged since.</summary>
    static async Task<byte[]?> ReadKept(string path)
    {
        try
        {
            return File.Exists(path) && await File.ReadAllBytesAsync(path) is var png && IsWhole(png) ? png : null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Whether every part of the picture fits the checksum behind it.</summary>
    static bool IsWhole(ReadOnlySpan<byte> png)
    {
        ReadOnlySpan<byte> signature = [0x89, .. "PNG\r\n\x1a\n"u8], end = "IEND"u8;
        if (!png.StartsWith(signature))
            return false;
        for (var rest = png[signature.Length..]; rest.Length >= 12;)
        {
            var length = BinaryPrimitives.ReadUInt32BigEndian(rest);
            if (length > rest.Length - 12)
                return false;
            var part = rest.Slice(4, 4 + (int)length);
            rest = rest[(4 + part.Length)..];
            if (Crc32.HashToUInt32(part) != BinaryPrimitives.ReadUInt32BigEndian(rest))
                return false;
            rest = rest[4..];
            if (part.StartsWith(end))
                return rest.IsEmpty;
        }
        return false;
    }

    byte[] Draw(Picture picture)
    {
        // Whoever wants a picture that is being drawn waits for it instead of drawing it again.
        var png = _drawing.GetOrAdd(picture.Name, _ => new(() => DrawAndKeep(picture)));
        try
        {
            return png.Value;
        }
        finally
        {
            _drawing.TryRemove(new(picture.Name, png));
        }
    }

    byte[] DrawAndKeep(Picture picture)
    {
        var png = LivePictures.Png(picture.Kind, picture.Id, picture.Card, problem => _log.LogWarning("{Problem}", problem));
        if (HasRoom)
            Keep(PathOf(picture), png);
        return png;
    }

    void Keep(string path, byte[] png)
    {
        try
        {
            // A picture is there whole or not at all.
            OwnerOnly.MakeFolder(_folder);
            var half = $"{path}.{Environment.CurrentManagedThreadId}.half";
            File.WriteAllBytes(half, png);
            File.Move(half, path, true);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            _log.LogWarning(failure, "A picture could not be kept and will be drawn again");
        }
    }

    sealed record Picture(PictureKind Kind, string Id, CardFacts? Card = null)
    {
        public string Name { get; } = LivePictures.Format(Kind).Name(Id);
        public string Tag { get; } = LivePictures.EntityTag(Kind, Id, Card);
    }
}
