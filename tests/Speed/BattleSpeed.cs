/*
 * Sets up one battle and then measures single frames of it. Begin lays out the place, the triggers
 * and the units in that order, runs the host for a while and refuses to go on if too little has
 * happened. Frame then advances the same battle, which carries on from one measurement to the
 * next. Each Fighter steers itself in OnFrame, and Counter notes who enters a trigger. Begin's
 * check reads the static counts of both, and Strikes also decides whether a fighter chases or
 * flees.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Speed;

/// <summary>
/// A frame of a battle of 60 units without a window: they chase each other around what stands in their way, strike, look for foes and
/// run through triggers. It stands for 33.3 ms of the game and may take a fiftieth of that. Needs the content pack.
/// </summary>
[InProcess]
[MaxIterationCount(20)]
[MemoryDiagnoser]
public class BattleSpeed
{
    private const int Units = 60;
    private const int Triggers = 20;
    private const int UnitMask = 1 << 9;

    private Host host = null!;

    [GlobalSetup]
    public void Begin()
    {
        Statics.Cover(typeof(UnitAnimator).Assembly);
        ComponentTypes.Add(typeof(UnitAnimator).Assembly);
        host = new Host(null, EngineRoom.ForUnits);
        Resources.Use(new PackIndex(Pack()));
        new SceneObject("Place").AddComponent<PlaceRenderer>().Place = Resources.Load<Place>("places/Moba3V3_1");
        for (var i = 0; i < Triggers; i++)
        {
            var trigger = new SceneObject("Trigger") { Position = Anywhere() }.AddComponent<SphereCollider>();
            (trigger.Radius, trigger.IsTrigger) = (2, true);
            trigger.Object.AddComponent<Counter>();
        }

        for (var i = 0; i < Units; i++)
        {
            // The number runs from 001 to 020 and starts over, so 60 units make three of each
            // model: i = 0, 20 and 40 all give yx_001.
            var unit = Resources.Load<SceneObject>($"Prefab/Character/Heros/yx_{1 + i % 20:000}")!.Copy();
            unit.Position = Anywhere();
            unit.AddComponent<CapsuleCollider>().Centre = new Vector3(0, 0.4f, 0);
            unit.AddComponent<NavigationAgent>().StoppingDistance = 0.3f;
            unit.AddComponent<Fighter>();
        }

        // The counts mean something only after this run. Units that stand still would give a short
        // but worthless frame time, so fewer than 100 visits or strikes stop the benchmark.
        host.Run(60);
        if (Counter.Visits < 100 || Fighter.Strikes < 100)
            throw new InvalidOperationException($"{Counter.Visits} visits, {Fighter.Strikes} strikes: this battle sleeps");
    }

    [GlobalCleanup]
    public void End() => host.Dispose();

    [Benchmark]
    public void Frame() => host.Frame();

    private static Vector3 Anywhere()
    {
        // A random spot, up to 25 from the middle on each axis, may lie where nobody can walk;
        // hence the search for the nearest walkable point within 100.
        Navigation.Nearest(new Vector3(Chance.Range(-25f, 25f), 0, Chance.Range(-25f, 25f)), out var point, 100, Navigation.WalkMask);
        return point;
    }

    private static string Pack()
    {
        for (var folder = AppContext.BaseDirectory; folder is not null; folder = Path.GetDirectoryName(folder))
        {
            if (Directory.Exists(Path.Combine(folder, "out", "pack")))
                return Path.Combine(folder, "out", "pack");
        }

        throw new DirectoryNotFoundException("There is no content pack.");
    }

    private sealed class Counter : Component, ITriggerListener
    {
        public static int Visits { get; private set; }

        void ITriggerListener.OnTriggerEnter(Collider other) => Visits++;
    }

    /// <summary>Chases somebody, strikes for a while, flees, chases the next. Looks around ten times a second.</summary>
    private sealed class Fighter : Component
    {
        private static readonly List<Fighter> All = [];

        private readonly List<Collider> foes = [];
        private readonly int turn = Chance.Range(0, 3);
        private NavigationAgent agent = null!;
        private Animator animator = null!;
        private SceneObject? target;
        private float rest;

        public static int Strikes { get; private set; }

        protected override void OnStarted()
        {
            (agent, animator) = (GetComponent<NavigationAgent>()!, GetComponent<Animator>()!);
            All.Add(this);
        }

        protected override void OnFrame()
        {
            // With turn at 0, 1 or 2, about a third of the fighters search in any one frame. At
            // 33.3 ms a frame, each searches every 100 ms.
            if (Time.Frame % 3 == turn)
                Physics.OverlapSphere(Object.Position, 3, UnitMask, foes);
            if (target != null)
                agent.SetDestination(target.Position);
            // Whoever is under way does nothing more. Without a path the fighter stands, and what
            // follows runs in each frame until the rest is over. A new fighter begins here too,
            // having neither target nor path.
            if (agent.HasPath)
                return;
            animator.SetInt("Speed", 0);
            // Only the first frame of a stop finds rest at 0, so the attack is set once per stop.
            if (rest <= 0)
                animator.SetInt("Attack", 1);
            rest += Time.Delta;
            if (rest < 2)
                return;
            Strikes++;
            rest = 0;
            animator.SetInt("Attack", 0);
            animator.SetInt("Speed", 1);
            // Strikes is shared by all fighters, so chase and flight alternate over the whole
            // battle, not for each fighter: strike 7 sends its fighter after a random one,
            // possibly itself, and strike 8 sends another to a random spot.
            target = Strikes % 2 == 0 ? null : All[Chance.Range(0, All.Count)].Object;
            if (target == null)
                agent.SetDestination(Anywhere());
        }
    }
}
