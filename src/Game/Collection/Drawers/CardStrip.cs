using Fieldmark.Client.Ui.Collection;
using Fieldmark.Client.Ui.Decks;

namespace Fieldmark.Game.Collection.Drawers;

/// <summary>
/// The small cards of a drawer: one row that scrolls sideways, or spread into rows of larger ones. A tile stays with its card, so
/// cards are seen to come, to go and to make room.
/// </summary>
public sealed class CardStrip : ScrollView
{
    const float TileWidth = 128, Step = 148, Margin = 32, Top = 14, SpreadScale = 1.45f, SpreadFoot = 56;
    const int Columns = 5;

    static readonly Vector2 TileSize = new(TileWidth, CardCollectionCardViewModel.HeightOf(TileWidth)), SpreadStep = new(207.6f, 280);

    readonly Dictionary<string, Tile> _shown = [];
    readonly List<Tile> _tiles = [];
    readonly SceneObject _goalkeeperSlot = GoalkeeperSlot.Build().At(0, 0, TileSize.X, TileSize.Y).Hidden();
    object? _list;
    int _places;

    public CardStrip()
    {
        Content = new SceneObject("Cards", _goalkeeperSlot).At(0, 0, 0, 0);
        (Horizontal, Vertical) = (true, false);
        this.And(new Mask()).Children(Content);
    }

    /// <summary>0 for the row, 1 for the spread.</summary>
    public float Spread
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            (Horizontal, Vertical) = (true, true);
            ScrollTo(Axis.Horizontal, OffsetOf(Axis.Horizontal));
            ScrollTo(Axis.Vertical, OffsetOf(Axis.Vertical));
            (Horizontal, Vertical) = (value < 1, value > 0);
            Put(_goalkeeperSlot, PlaceOf(0), 1);
            foreach (var tile in _tiles)
                tile.Place();
        }
    }

    public override double LengthOf(Axis axis) => axis == Axis.Horizontal
        ? float.Lerp(2 * Margin + _places * Step - (Step - TileWidth), Object.Width, Spread)
        : float.Lerp(Object.Height, Top + (_places + Columns - 1) / Columns * SpreadStep.Y + SpreadFoot, Spread);

    /// <param name="list">What the cards are a list of. Another list than before is simply there, without any motion.</param>
    /// <param name="lacksGoalkeeper">Keeps the first place free for one.</param>
    public void Show(object list, IReadOnlyList<CardCollectionCardModel> cards, bool lacksGoalkeeper = false)
    {
        var moves = list.Equals(_list) && IsLive;
        if (!list.Equals(_list))
            ScrollTo(Vertical ? Axis.Vertical : Axis.Horizontal, 0);
        _list = list;
        _goalkeeperSlot.Active = lacksGoalkeeper;
        Put(_goalkeeperSlot, PlaceOf(0), 1);

        var staying = cards.Select(card => card.CardId).ToHashSet();
        foreach (var (id, tile) in _shown.Where(shown => !staying.Contains(shown.Key)).ToArray())
        {
            _shown.Remove(id);
            tile.Leave(moves);
        }
        _places = lacksGoalkeeper ? 1 : 0;
        Tile? arrived = null;
        foreach (var card in cards.DistinctBy(card => card.CardId))
        {
            if (_shown.TryGetValue(card.CardId!, out var tile))
                tile.MoveTo(PlaceOf(_places++), moves);
            else
                (arrived = tile = _shown[card.CardId!] = FreeTile()).Arrive(PlaceOf(_places++), moves);
            tile.View.Model = card;
        }
        if (moves && arrived != null)
            Show(arrived.Object, Margin + TileWidth, gliding: true);
    }

    /// <summary>The middle of a place: X and Y in the row, Z and W in the spread.</summary>
    static Vector4 PlaceOf(int index)
    {
        var corner = new Vector2(Margin, Top);
        var spread = corner + new Vector2(index % Columns, index / Columns) * SpreadStep + TileSize * SpreadScale / 2;
        return new Vector4(corner + new Vector2(index * Step, 0) + TileSize / 2, spread.X, spread.Y);
    }

    void Put(SceneObject item, Vector4 place, float size)
    {
        item.Position = Vector2.Lerp(new Vector2(place.X, place.Y), new Vector2(place.Z, place.W), Spread);
        item.Scaled(size * float.Lerp(1, SpreadScale, Spread));
    }

    Tile FreeTile()
    {
        if (_tiles.Find(tile => !tile.Object.Active) is not { } free)
        {
            _tiles.Add(free = new Tile(this));
            Content!.Add(free);
        }
        return free;
    }

    /// <summary>A card on its way from place to place.</summary>
    sealed class Tile : Component
    {
        readonly CardStrip _strip;
        readonly Glide _way, _size;
        Vector4 _from, _to;

        public Tile(CardStrip strip)
        {
            _strip = strip;
            (_way, _size) = (new Glide(this, _ => Place()), new Glide(this, _ => Place()));
            this.At(0, 0, TileSize.X, TileSize.Y).Children(View);
        }

        public CardCollectionCardViewModel View { get; } = new(TileWidth);

        public void Arrive(Vector4 place, bool moves)
        {
            Object.Active = true;
            _from = _to = place;
            _size.Set(0);
            _size.To(1, moves ? 0.3f : 0, Ease.Spring, delay: 0.08f).RunOn();
        }

        public void MoveTo(Vector4 place, bool moves)
        {
            if (place == _to)
                return;
            (_from, _to) = (Vector4.Lerp(_from, _to, _way.Value), place);
            _way.Set(0);
            _way.To(1, moves ? 0.25f : 0).RunOn();
        }

        public async void Leave(bool moves)
        {
            // It keeps its looks, and answers no more presses.
            View.Model = null;
            await _size.To(0, moves ? 0.15f : 0);
            if (!IsDestroyed)
                Object.Active = false;
        }

        public void Place() => _strip.Put(Object, Vector4.Lerp(_from, _to, _way.Value), Math.Max(0.01f, _size.Value));
    }
}
