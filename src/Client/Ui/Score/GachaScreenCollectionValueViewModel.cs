using System.Globalization;
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Ui.Score;

/// <summary>Shows the score of the collection, and counts it up when a card is new.</summary>
public sealed class GachaScreenCollectionValueViewModel : Component, IAnimatedViewModel<GachaScreenCollectionValueModel?>
{
    const int Steps = 5;
    const float PauseSeconds = 0.6f, StepSeconds = 0.14f, PulseScale = 1.25f;

    readonly Label _scoreText = Plain("0", Letters.Figures(60));
    readonly Label _deltaValueText = Plain("", Letters.Figures(46, Palette.BoostedOnDark)).Hidden();
    readonly Glide _deltaShown;
    int _currentCollectionValue;

    public GachaScreenCollectionValueViewModel()
    {
        (_scoreText.Wrap, _deltaValueText.Wrap) = (false, false);
        _deltaShown = new Glide(this, shown => _deltaValueText.Scaled(shown));
        this.And(new Box { Colour = Palette.Ink, Radius = 48 }).Sized(350, 96).Children(
            new Row { Spacing = 14, Padding = new Insets(24, 0), Alignment = new Vector2(0.5f) }.Children(
                Icon("sparkle", 50, Palette.Lamp), _scoreText, _deltaValueText));
    }

    public GachaScreenCollectionValueModel? Model
    {
        set
        {
            if (value == null)
                return;

            Object.Active = value.Show;
            // A score that has been counted up stays: later models still carry the one from before.
            if (_currentCollectionValue == 0)
                SetPointsValue(value.CollectionScoreValue);
        }
    }

    public Task TransitionToModel(GachaScreenCollectionValueModel? newModel)
    {
        Model = newModel;
        return Task.CompletedTask;
    }

    public void SetPointsValue(int points)
    {
        _currentCollectionValue = points;
        _scoreText.Text = Counts.InThousands(points);
    }

    /// <summary>Names the gain, then rolls the score up by it in five pulses.</summary>
    /// <param name="hurry">Brings the final score at once.</param>
    public async Task UpdatePoints(int deltaPoints, CancellationToken hurry = default)
    {
        var (final, step) = (_currentCollectionValue + deltaPoints, deltaPoints / Steps);
        HideGain();
        await this.Play(PauseSeconds, static _ => { }, hurry);
        _deltaValueText.Text = deltaPoints.ToString("+0;-0", CultureInfo.InvariantCulture);
        _deltaValueText.Object.Active = !hurry.IsCancellationRequested;
        _deltaShown.To(1, 0.25f, Ease.Spring).RunOn();
        await this.Play(PauseSeconds, static _ => { }, hurry);
        for (var i = 0; i < Steps && !hurry.IsCancellationRequested && !IsDestroyed; i++)
        {
            var start = _currentCollectionValue;
            if (Object.IsActiveInScene)
                this.PostSound("SCORE_COUNTS");
            await this.Play(StepSeconds, part =>
            {
                _scoreText.Scaled(float.Lerp(1, PulseScale, MathF.Sin(part * MathF.PI)));
                SetPointsValue(start + (int)MathF.Round(step * part));
            }, hurry);
        }

        SetPointsValue(final);
    }

    /// <summary>Takes away what the last card has brought.</summary>
    public void HideGain()
    {
        _deltaShown.Set(0);
        _deltaValueText.Object.Active = false;
    }
}
