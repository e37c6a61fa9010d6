namespace Fieldmark.Client.Kit;

/// <summary>Tabs inside a page: one of a few things is chosen, and a chalk box slides to it.</summary>
public sealed class Selector : Component
{
    readonly SceneObject _box;
    readonly Label[] _labels;
    readonly Glide _slide;
    int _selected;

    public Selector(LocalizedString[] items, float textSize)
    {
        _slide = new Glide(this, Place);
        _box = new Box { Colour = Palette.Chalk, Radius = 24 }.Named("Chosen");
        _labels = new Label[items.Length];
        this.And(new Box { Colour = Palette.Ink, Radius = 24 }).Children(_box);
        for (var i = 0; i < items.Length; i++)
        {
            var index = i;
            var button = new Button().And(new ButtonAudio()).And(new PressLook()).Named($"Item {i}")
                .Tied(new Vector2((float)i / items.Length, 0), new Vector2((i + 1f) / items.Length, 1));
            button.Object.SizeDelta = Vector2.Zero;
            button.Clicked += () => Selected = index;
            _labels[i] = Text(items[i], Letters.Condensed(textSize, Palette.Quiet), TextAlign.Centre).Fill(new Insets(12, 0));
            _labels[i].Wrap = false;
            button.Children(_labels[i]);
            Object.Add(button);
        }
        Show(0);
    }

    public int Selected
    {
        get => _selected;
        set
        {
            if (_selected == value)
                return;
            _selected = value;
            Show(0.35f);
            Changed?.Invoke(value);
        }
    }

    /// <summary>The player, or the game, chose another one.</summary>
    public event Action<int>? Changed;

    public void SetWithoutNotify(int selected)
    {
        _selected = selected;
        Show(0);
    }

    /// <summary>Keeps the box with something else that moves, such as pages; between two items while that is.</summary>
    public void Follow(float place)
    {
        SetWithoutNotify((int)MathF.Round(place));
        _slide.Set(place);
    }

    void Show(float seconds)
    {
        for (var i = 0; i < _labels.Length; i++)
            _labels[i].Colour = i == Selected ? Palette.Ink : Palette.Quiet;
        _slide.To(Selected, seconds).RunOn();
    }

    void Place(float place)
    {
        _box.AnchorMin = new Vector2(place / _labels.Length, 0);
        _box.AnchorMax = new Vector2((place + 1) / _labels.Length, 1);
    }
}
