using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Frontend.Home.Posters;

/// <summary>A disc for each match that the player may still play in the cup; without any, the time until the next.</summary>
public sealed class EnergyViewModel : ModelView<CompetitionEnergy>
{
    const float Width = 420, DiscSize = 62, DiscSpacing = 12, RowHeight = 66;

    /// <summary>More stand in two lines.</summary>
    const int MostInLine = 10;

    readonly List<Box> _discs = [];
    readonly Label _energyLabel = Text("", Letters.Condensed(30, Palette.Quiet));
    readonly Countdown _nextEnergyTimer = new("plain", Letters.Dela(40, Palette.Lamp), "clock-countdown");
    readonly Grid _row = new() { CellSize = new(DiscSize), Spacing = new(DiscSpacing) };

    public EnergyViewModel() =>
        this.Children(_row.Around(0, 0), _nextEnergyTimer.Tall(RowHeight), _energyLabel.At(0, 72, Width, 40));

    protected override void OnEnable()
    {
        if (Model != null)
            Show(Model);
    }

    protected override void Show(CompetitionEnergy energy)
    {
        // The clock is the game's, and that is only there on the stage.
        if (!IsLive)
            return;
        var isWindowOpen = energy.EnergyGainWindowEndTime > Runtime.TimeProvider.GetUtcNow().UtcDateTime;

        // In the window's last hours there is no time left for another one.
        var comesBack = isWindowOpen && energy is not { Current: < 1, NextEnergyTime: null };
        var amount = energy.Current switch { > 1 => "some", 1 => "one", _ => "none" };
        _energyLabel.LocText = new(
            $"home.energy.{(comesBack ? "left" : "lastDay")}.{amount}",
            Values(("energy", energy.Current), ("maxEnergy", energy.Max)));
        var next = comesBack && energy.Current < 1 ? energy.NextEnergyTime : null;
        _nextEnergyTimer.Model = Countdown.Until(next);
        _row.Object.Active = next == null;
        ShowDiscs(energy.Current, Math.Max(energy.Current, energy.Max));
    }

    /// <summary>They get smaller when there are more than the poster has room for.</summary>
    void ShowDiscs(int lit, int count)
    {
        while (_discs.Count < count)
        {
            _discs.Add(Disc("lightning", DiscSize, Palette.Lamp, Palette.Ink));
            _row.Children(_discs[^1]);
        }
        foreach (var (index, disc) in _discs.Index())
        {
            var isLit = index < lit;
            disc.Object.Active = index < count;
            disc.Colour = isLit ? Palette.Lamp : Palette.Panel;
            disc.Object.FindAll<Shape>().Single().Colour = isLit ? Palette.Ink : Palette.Line;
        }
        var lines = count > MostInLine ? 2 : 1;
        _row.Columns = Math.Max(1, (count + lines - 1) / lines);
        var size = new Vector2(_row.Columns, lines) * (DiscSize + DiscSpacing) - new Vector2(DiscSpacing);
        _row.At(0, 0, size.X, size.Y).Scaled(Math.Min(1, Math.Min(Width / size.X, RowHeight / size.Y)));
    }
}
