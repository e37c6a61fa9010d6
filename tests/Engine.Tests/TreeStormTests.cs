/*
 * Shakes a running game with random tree operations, repeatable by seed, and gathers broken rules
 * instead of stopping at the first. Storm holds the random source, the known objects and the
 * faults. Run performs some acts, steps the game and lets Verify compare the whole tree with what
 * it should say. Each Probe reports its lifecycle calls to Check and then calls Interfere, which
 * may start a further act while the engine is still busy with the last one. The faults are
 * asserted only after the last round.
 */
using System.Numerics;
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Layout;
using Xunit;

namespace Fieldmark.Engine.Tests;

/// <summary>Does everything that can be done to a tree, at random and also from inside its own events, and checks what must hold.</summary>
public class TreeStormTests
{
    sealed class Probe(Storm storm) : Component
    {
        /// <summary>
        /// Awoke, Started and Ended are only ever set, while IsOn follows each switching on and
        /// off. A callback that changes one does so before it calls Interfere, so that nested acts
        /// already meet the new state.
        /// </summary>
        public bool Awoke, Started, IsOn, Ended;

        protected override void Awake()
        {
            storm.Check(!Awoke && !Ended, "woken twice");
            Awoke = true;
            storm.Interfere();
        }

        protected override void Start()
        {
            storm.Check(!Started && Awoke, "started twice or asleep");
            Started = true;
            storm.Interfere();
        }

        protected override void OnEnable()
        {
            storm.Check(!IsOn && Awoke && !Ended, "enabled twice or too late");
            IsOn = true;
            storm.Interfere();
        }

        protected override void OnDisable()
        {
            storm.Check(IsOn, "disabled twice");
            IsOn = false;
            storm.Interfere();
        }

        protected override void Update()
        {
            storm.Check(IsOn && Started, "updated while off or before its start");
            storm.Interfere();
        }

        protected override void OnDestroy()
        {
            storm.Check(!Ended && !IsOn && Awoke, "ended twice or while on");
            Ended = true;
            storm.Interfere();
        }
    }

    sealed class Storm(int seed)
    {
        readonly Random _random = new(seed);
        readonly List<SceneObject> _all = [];
        readonly List<string> _faults = [];
        /// <summary>
        /// Counts the acts now running inside callbacks. Interfere refuses above 3, so at most four
        /// are nested, not counting one that Run itself began.
        /// </summary>
        int _depth;

        public void Check(bool holds, string fault)
        {
            if (!holds)
                _faults.Add(fault);
        }

        public void Interfere()
        {
            if (_depth > 3 || _random.Next(4) != 0)
                return;
            _depth++;
            Act();
            _depth--;
        }

        public void Run()
        {
            var root = new SceneObject("root");
            using var game = new TestGame(root);
            _all.Add(root);
            var largest = 0;
            for (var round = 0; round < 1500; round++)
            {
                // Next(8) gives 0 to 7 and the loop includes zero, so a round begins with one to
                // eight acts.
                for (var i = _random.Next(8); i >= 0; i--)
                    Act();
                game.Step();
                if (round % 20 == 0)
                    game.Runtime.Capture(0.1f).Dispose();
                Verify(root, true);
                // Has all bounds remembered until the next round.
                _ = root.Bounds;
                largest = Math.Max(largest, root.FindAll<Probe>().Count());
            }
            // Shows that the storm had something to test: at its fullest count the tree held at
            // least 20 probes, and no more than 100.
            Assert.InRange(largest, 20, 100);
            Assert.Empty(_faults.Distinct());
            Assert.DoesNotContain(game.Errors, error => !error.Contains("come to rest"));
        }

        void Act()
        {
            // The root stays at index 0, because removal keeps the order, new objects go to the
            // end and no case destroys _all[0].
            _all.RemoveAll(o => o.IsDestroyed);
            var (a, b) = (_all[_random.Next(_all.Count)], _all[_random.Next(_all.Count)]);
            // Most of what was taken out comes back, or soon there would be nothing left to test.
            if (a.Scene == null && !a.Contains(_all[0]))
                _all[0].Add(a);
            // Adding a may have run callbacks whose own acts destroyed either object.
            if (a.IsDestroyed || b.IsDestroyed)
                return;
            switch (_random.Next(12))
            {
                case < 3 when _all.Count < 60:
                    var made = new Probe(this).At(_random.Next(900), _random.Next(900), _random.Next(300), _random.Next(300))
                        .And(new Box());
                    if (_random.Next(4) == 0)
                        made.And(_random.Next(2) == 0 ? new Row() : new Column())
                            .And(new ContentSizeFitter { VerticalFit = FitMode.PreferredSize });
                    // Must be known before Add, which may wake the probe and so run acts that can
                    // already pick it.
                    _all.Add(made);
                    a.Add(made);
                    break;
                case 3 when a != _all[0]: a.Destroy(); break;
                // a must not hold b, or the tree would become a ring. The upper end of Next is
                // exclusive, so + 1 also allows the place after the last child.
                case 4 when a != _all[0] && !a.Contains(b): b.Insert(_random.Next(b.Children.Count + 1), a); break;
                case 5 when a != _all[0]: a.Remove(); break;
                case 6 or 7 when a != _all[0]: a.Active = !a.Active; break;
                case 8 when a.Get<Probe>() is { } probe: probe.Enabled = !probe.Enabled; break;
                case 9: a.Size = new Vector2(_random.Next(400), _random.Next(400)); break;
                case 10 when a != _all[0]: a.Position += new Vector2(_random.Next(-50, 50)); break;
                case 11 when a != _all[0]: a.Angle = _random.Next(4) * 30; break;
            }
        }

        /// <summary>What every object says of itself must follow from the tree, and remembered bounds must be those of today.</summary>
        void Verify(SceneObject at, bool parentActive)
        {
            var active = parentActive && at.Active;
            Check(at.IsActiveInScene == active, "wrongly active");
            if (at.Get<Probe>() is { } probe)
                Check(probe.IsLive == (active && probe.Enabled) && probe.IsOn == probe.IsLive, "wrongly live");
            // Reads the bounds as remembered, then has them worked out afresh; a difference means
            // that some change failed to invalidate them.
            var bounds = at.Bounds;
            at.InvalidateBounds();
            Check(at.Bounds == bounds, "old bounds");
            foreach (var child in at.Children)
                Verify(child, active);
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(7)]
    [InlineData(8)]
    [InlineData(9)]
    [InlineData(10)]
    [InlineData(11)]
    [InlineData(12)]
    public void A_tree_keeps_its_order_whatever_is_done_to_it(int seed) => new Storm(seed).Run();
}
