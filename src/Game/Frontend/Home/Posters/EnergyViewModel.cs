using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Frontend.Home.Posters;

/// <summary>A disc for each match that the player may still play in the cup; without any, the time until the next.</summary>
public sealed class EnergyViewModel : ModelView<CompetitionEnergy>
{
    const int MostDiscs = 5;

    readonly Box[] _discs = [.. Enumerable.Range(0, MostDiscs).Select(_ => Disc("lightning", 62, Palette.Lamp, Palette.Ink))];
    readonly Label _energyLabel = Text("", Letters.Condensed(30, Palette.Quiet));
    readonly Countdown _nextEnergyTimer = new("plain", Letters.Dela(40, Palette.Lamp), "clock-countdown");
    readonly Row _row;

    public EnergyViewModel()
    {
        _row = SideBySide(12, [.. _discs]).Tall(66);
        this.Children(_row, _nextEnergyTimer.Tall(66), _energyLabel.At(0, 72, 420, 40));
    }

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
        foreach (var (index, disc) in _discs.Index())
        {
            var isLit = index < energy.Current;
            disc.Object.Active = index < energy.Max;
            disc.Colour = isLit ? Palette.Lamp : Palette.Panel;
            disc.Object.FindAll<Shape>().Single().Colour = isLit ? Palette.Ink : Palette.Line;
        }
    }
}
