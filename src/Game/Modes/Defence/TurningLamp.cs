using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The lamp of 2-7 stands on a swivel. Whoever runs into it sends its beam round once, and that sweeps everybody away who wants it: but for those who duck. They don't twice.</summary>
internal sealed class TurningLamp : Component
{
    /// <summary>So near one runs into it.</summary>
    private const float Touches = 1.65f;

    /// <summary>So long it takes to go round, and its beam reaches so far, and is so much longer than one that stands still.</summary>
    private const float Round = 2, Reach = 7, Longer = 2;

    /// <summary>Most of its light falls so far along it. It begins so many degrees before the first whom it will meet, and around it is night.</summary>
    private const float Falls = 2.2f, Before = 25, Night = 0.6f;

    /// <summary>First one sees who comes, and hears what they want. Whoever has run into it a little sooner needn't do so again.</summary>
    private const float ShowsThem = 1.5f, Keeps = 1.2f;

    /// <summary>Each second one ducks, for so long.</summary>
    private const float Ducks = 0.9f;

    private readonly HashSet<CharacterState> met = [], ducked = [];
    private SceneTowerDefence scene = null!;
    private SceneObject beam = null!;
    private CharacterState? hero;
    private float turned = float.MaxValue, begins, readyAt, touchedAt = float.MinValue;

    /// <summary>This run has turned it: the next one does so again.</summary>
    private bool isSpent;

    /// <summary>It has met this wave.</summary>
    private bool hasTurned;

    /// <summary>Whoever runs into it now sweeps somebody away: the first time any of them, and then more than one.</summary>
    public bool IsWorth => IsReady && Reached.Skip(hasTurned ? 1 : 0).Any();

    /// <summary>It goes round, and somebody sees why.</summary>
    public event Action? Turned;

    /// <summary>Nobody has to run out to a wave that has only just come.</summary>
    public bool IsReady => turned >= 1 && Time.Seconds >= readyAt;

    private IEnumerable<CharacterState> Reached => scene.monsterList.Where(one => one.IsStanding() && !one.Invisible && one.state != Modestatus.Boss && BattleUtil.ReachPos(one.Object.Position, Object.Position, Reach));

    public static TurningLamp Put(SceneTowerDefence scene, Vector3 place)
    {
        var made = new SceneObject("Lamp", scene.Object) { Position = place }.AddComponent<TurningLamp>();
        (made.scene, made.beam) = (scene, LampBeam.Show(made.Object, place, Longer));
        LampBeam.Light(new SceneObject("Light", made.beam) { LocalPosition = new Vector3(0, 0, Falls) });
        made.beam.Active = false;
        return made;
    }

    public void OnWave() => (readyAt, hasTurned) = (Time.Seconds + ShowsThem, false);

    protected override void OnFrame()
    {
        KeepOut();
        if (turned < 1)
        {
            Turn();
            return;
        }

        if (CharacterManager.Steered is not { } steered || scene.isDungeonsEnd)
            return;
        var to = BattleUtil.Flat(Object.Position - steered.Object.Position);
        if (to.Length() > Touches || EasyTouchMove.instance.Alive() is not { isPress: true, Meant: var way } || Vector3.Dot(way, to) <= 0)
            isSpent = false; // and a held attack leads nobody into it
        else if (!isSpent)
            touchedAt = Time.Seconds;
        if (Time.Seconds > touchedAt + Keeps || !IsReady || !Reached.Any())
            return;
        (isSpent, touchedAt, hero, turned, begins) = (true, float.MinValue, steered, 0, (FirstBearing() - Before) * Maths.Radians);
        beam.Active = true;
        hasTurned = true;
        met.Clear();
        Turned?.Invoke();
        FightSounds.Tell("flare-up", steered);
        ThirdCamera.Shake(1);
    }

    /// <summary>Where the widest gap between them ends, as the beam goes: what one has set off is seen at once.</summary>
    private float FirstBearing()
    {
        var all = Reached.Select(one => Maths.Bearing(BattleUtil.Flat(one.Object.Position - Object.Position))).Order().ToArray();
        return all[Enumerable.Range(0, all.Length).MaxBy(n => n > 0 ? all[n] - all[n - 1] : all[0] + 360 - all[^1])];
    }

    /// <summary>Neither a step nor a leap leads whoever steers into it.</summary>
    private void KeepOut()
    {
        const float body = 0.85f, pace = 5;
        if (CharacterManager.Steered is not { pm: { } motion } hero || BattleUtil.Flat(hero.Object.Position - Object.Position) is var way && way.Length() is >= body or < 0.01f)
            return;
        motion.Glide(Vector3.Normalize(way) * Math.Min(body - way.Length(), pace * Time.Delta));
    }

    private void Turn()
    {
        turned = Math.Min(1, turned + Time.Delta / Round);
        var way = Side(turned);
        beam.LookAt(beam.Position + way);
        ThirdCamera.LetNightFall(Night, Maths.Bearing(-way));
        foreach (var one in Reached.ToArray())
        {
            var angle = MathF.Atan2(one.Object.Position.X - Object.Position.X, one.Object.Position.Z - Object.Position.Z) - begins;
            // It goes the way of the sun, and has passed whom it has met.
            if ((angle % MathF.Tau + MathF.Tau) % MathF.Tau > turned * MathF.Tau || !met.Add(one))
                continue;
            if (met.Count % 2 == 0 && ducked.Add(one))
            {
                Squashed.Begin(one, Ducks);
                if (ducked.Count % 2 == 1)
                    one.CallLater(() => FightWords.Say(one.Object, TI18N.GetLang("DuckedTheBeam"), 1.8f), Ducks / 2);
                continue;
            }

            FliesOff.Begin(one, hero!, one.Object.Position - Object.Position + Maths.RightOf(way));
        }

        if (turned == 1)
            beam.Active = false;
    }

    private Vector3 Side(float share) => new(MathF.Sin(begins + share * MathF.Tau), 0, MathF.Cos(begins + share * MathF.Tau));
}
