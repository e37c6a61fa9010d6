using Fieldmark.Client.Kit.Audio;
using Fieldmark.Engine;
using Fieldmark.Game.Match.Duel;
using Fieldmark.Game.Tests.Match.Duel;

namespace Fieldmark.Bench;

/// <summary>How long the player watches a duel, in game time, over the duels of twenty real matches.</summary>
static class DuelBench
{
    const double Frame = 1 / 60.0;

    [Benchmark("duel-seconds", "duel-seconds-longest", "duel-gathering-seconds")]
    static void Run()
    {
        using var runtime = new Runtime();
        runtime.Sounds.Events = SoundSet.Events;
        Finish(runtime.Texts.Initialise());
        var view = new AttackScreenViewModel();
        runtime.Scenes.Load("Match", view);
        double? curtain = null;
        runtime.Sounds.Posted += (sound, _) => curtain ??= sound.Name == "UI_MTCH_TRANSITIONWHOOSH" ? runtime.Time.Now : null;

        List<double> gatherings = [], duels = [];
        foreach (var (game, next) in PlayedMatch.Duels(20))
        {
            (var start, curtain) = (runtime.Time.Now, null);
            Finish(view.TransitionToModel(new(game)));
            Finish(view.TransitionToModel(new(next)));
            gatherings.Add(curtain!.Value - start);
            duels.Add(runtime.Time.Now - curtain.Value);
        }
        // From the curtain beginning to close until it has opened on the pitch again; the skills are gathered before that.
        Measure.Report("duel-seconds", Measure.Median(duels), "s");
        Measure.Report("duel-seconds-longest", duels.Max(), "s");
        Measure.Report("duel-gathering-seconds", Measure.Median(gatherings), "s");

        void Finish(Task task)
        {
            while (!task.IsCompleted)
                runtime.Step(Frame);
            task.GetAwaiter().GetResult();
        }
    }
}
