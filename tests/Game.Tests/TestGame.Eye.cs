using Fieldmark.Client.LiveAssets;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using SkiaSharp;

namespace Fieldmark.Game.Tests;

/// <summary>What the player sees.</summary>
public sealed partial class TestGame
{
    /// <summary>What can be read on the stage, in drawing order.</summary>
    public IEnumerable<string> Texts => Runtime.Scenes.FindAll<Label>().Where(label => label.IsSeen()).Select(label => label.Text);

    public bool Shows(string text) => Labels(text).Any();

    /// <summary>Waits until the text can be read.</summary>
    public void See(string text) => StepUntil(() => Shows(text), $"\"{text}\" on the stage");

    /// <summary>The views of a kind that can be seen now.</summary>
    public IEnumerable<T> Seen<T>() where T : Component => Runtime.Scenes.FindAll<T>().Where(view => view.IsLive && view.Object.IsSeen());

    /// <summary>Waits until such a view can be seen, and answers the first.</summary>
    public T See<T>(Func<T, bool>? which = null) where T : Component
    {
        T? found = null;
        StepUntil(() =>
            (found = Seen<T>().FirstOrDefault(view => which?.Invoke(view) != false)) != null, $"A {typeof(T).Name} on the stage");
        return found!;
    }

    /// <summary>Waits until the live pictures on the stage have arrived.</summary>
    public void WaitForPictures() => StepUntil(
        () =>
            !Runtime.Scenes.FindAll<ILivePicture>().Any(picture => picture is { IsLive: true, IsMissing: true } && picture.Object.IsSeen()),
        "The arrival of all pictures");

    /// <summary>Saves what is on the stage to artifacts/pictures, for whoever wants to look.</summary>
    /// <param name="scale">At a half it is as large as the pictures of the design.</param>
    public void SavePicture(string name, float scale = 0.5f)
    {
        using var picture = Inside(() => Runtime.Capture(scale));
        Pictures.Save(picture, name);
    }

    /// <summary>Saves a picture once the screen has come in and its live pictures have arrived.</summary>
    public void Look(string name)
    {
        Step(0.3);
        WaitForPictures();
        Step(0.7);
        SavePicture(name);
    }

    /// <inheritdoc cref="Film.SaveFilm"/>
    public void SaveFilm(string name, double seconds, int frames = 12, SKRect? part = null, Action<float>? eachStep = null) =>
        Runtime.SaveFilm(name, seconds, frames, part, eachStep);

    IEnumerable<Label> Labels(string text) => Runtime.Scenes.FindAll<Label>().Where(label => label.Text == text && label.IsSeen());
}
