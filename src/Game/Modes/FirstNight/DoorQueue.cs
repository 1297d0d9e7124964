using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Neighbours whom the Doorman doesn't let in stand in a line up to him, and say so to whoever walks past. When he opens for the second time all of them run home, and he lies flat
/// under them. One only sees them.
/// </summary>
internal sealed class DoorQueue : Component
{
    /// <summary>Nobody beats him before all of them have been home over him: until then blows count so much.</summary>
    private const float Spares = 0.3f, AtOnce = 4;

    /// <summary>From the Doorman on. They have little to say in the story.</summary>
    private static readonly string[] Neighbours = ["person-130", "person-138", "person-118", "person-121", "person-125", "person-105"];

    /// <summary>Who of them speaks to the player.</summary>
    private static readonly int[] Speakers = [5, 3, 0];

    private const float FromHim = 5.1f, Apart = 1.1f, Aside = 1.35f, Height = 0.66f, Tall = 0.86f, Hears = 1.6f, WordsSeconds = 1.8f;

    /// <summary>They notice that he is open, and follow each other.</summary>
    private const float Notices = 0.5f, Follows = 0.25f, Pace = 4.8f;

    /// <summary>Meanwhile they have come up to here, below the picture: one sees them as soon as they run.</summary>
    private const float Near = 5;

    /// <summary>So near they step on him, so high he lifts them; and so far behind him they are at home.</summary>
    private const float OnHim = 1, High = 0.75f, Home = 5.4f, FadeSeconds = 0.4f, Jolts = 0.12f;
    private const int Complains = 2;

    /// <summary>One walks round whoever waits, not through them.</summary>
    private const float Room = 0.85f;

    private readonly List<Neighbour> line = [];
    private Vector3 ahead;
    private CharacterState? doorman;
    private float opensAt;
    private int said, trodden;

    /// <param name="from">Where one comes from.</param>
    /// <param name="door">Where the Doorman will stand.</param>
    public static DoorQueue Begin(SceneObject place, Vector3 from, Vector3 door)
    {
        var made = new SceneObject(nameof(DoorQueue), place).AddComponent<DoorQueue>();
        made.ahead = Vector3.Normalize(BattleUtil.Flat(door - from));
        made.Settle(door);
        return made;
    }

    /// <summary>Where they come from.</summary>
    public Vector3 First => line.Count > 0 ? line[0].Place : Object.Position;

    /// <summary>He stands open.</summary>
    /// <returns>In so many seconds the first of them is there.</returns>
    public float LetIn(CharacterState open)
    {
        (IsLetIn, doorman, opensAt, open.DamagePercent) = (true, open, Time.Seconds, Spares);
        var way = BattleUtil.Flat(open.Object.Position - First);
        var nearer = way * Math.Max(0, 1 - Near / way.Length());
        foreach (var (i, (body, place)) in line.Index().ToList())
        {
            line[i] = new Neighbour(body, CreatePeople.OnGround(place + nearer));
            body.Object.Position = line[i].Place;
        }

        return Notices + BattleUtil.V3ToV2Dis(First, open.Object.Position) / Pace;
    }

    public bool IsLetIn { get; private set; }

    protected override void OnFrame()
    {
        if (!IsLetIn)
            Complain();
        else if (doorman.Alive() is { } door)
            Run(door);
        else
            Object.Destroy();
    }

    private void Settle(Vector3 door)
    {
        for (var i = 0; i < Neighbours.Length; i++)
        {
            if (Resources.Load<Model>("models/" + Neighbours[i]) is not { } looks)
                continue;
            var at = CreatePeople.OnGround(door - ahead * (FromHim + i * Apart) + Maths.RightOf(ahead) * -Aside);
            var body = new SceneObject("Neighbour", Object) { Position = at, LocalScale = new Vector3(Math.Clamp(looks.Plain.High.Y, Height, Tall) / looks.Plain.High.Y) }.AddComponent<ModelRenderer>();
            body.Model = looks;
            body.Object.LookAt(at + ahead);
            body.Play("idle");
            line.Add(new Neighbour(body, at));
        }
    }

    private void Complain()
    {
        if (CharacterManager.playerCS.Alive() is not { } hero)
            return;
        foreach (var (body, place) in line)
        {
            CharacterManager.Steered?.pm?.GoRound(place, Room);
            body.Gaze = BattleUtil.ReachPos(body.Object.Position, hero.Object.Position, 2 * Hears) ? hero.Object.Position + Vector3.UnitY * Height : null;
        }

        if (said == Speakers.Length || Speakers[said] >= line.Count)
            return;
        var speaker = line[Speakers[said]].Body;
        if (Vector3.Dot(hero.Object.Position - speaker.Object.Position, ahead) < -Hears)
            return;
        speaker.Act("shrug");
        FightWords.Say(speaker.Object, TI18N.GetLang("QueueWaits" + said++), WordsSeconds, static () => !GameLibrary.isBossChuChang);
    }

    private void Run(CharacterState door)
    {
        var since = Time.Seconds - opensAt - Notices;
        if (since < 0)
            return;
        if (trodden == 0 && said <= Speakers.Length)
        {
            said = Speakers.Length + 1;
            FightWords.Say(line[0].Body.Object, TI18N.GetLang("QueueGoes"), WordsSeconds);
        }

        var mat = BattleUtil.Flat(door.Object.Position);
        foreach (var (i, neighbour) in line.Index())
        {
            var (body, from) = (neighbour.Body, neighbour.Place);
            var (start, way) = (BattleUtil.Flat(from), Math.Max(0, since - i * Follows) * Pace);
            if (way == 0)
                continue;
            if (!neighbour.Runs)
                neighbour.Runs = body.Play("run");
            var there = Vector3.Distance(start, mat);
            var place = way < there ? Vector3.Lerp(start, mat, way / there) : mat + ahead * (way - there);
            var near = 1 - Math.Min(1, Vector3.Distance(place, mat) / OnHim);
            body.Object.LookAt(body.Object.Position + (way < there ? mat - start : ahead));
            body.Object.Position = CreatePeople.OnGround(place with { Y = way < there ? Maths.Lerp(from.Y, door.Object.Position.Y, way / there) : door.Object.Position.Y }) + Vector3.UnitY * (High * Maths.Smooth(near));
            body.Presence = Math.Clamp((there + Home - way) / (Pace * FadeSeconds), 0, 1);
            if (way >= there && !neighbour.HasTrodden)
                Tread(neighbour, door);
        }

        if (trodden == line.Count)
            door.DamagePercent = AtOnce;
        if (line.TrueForAll(static one => one.Body.Presence == 0))
            Object.Destroy();
    }

    /// <summary>He feels each of them, and has something to say about it.</summary>
    private void Tread(Neighbour by, CharacterState door)
    {
        by.HasTrodden = true;
        trodden++;
        Rolling.Dust(door.Object.Position);
        FightSounds.Tell("bump", door);
        if (!door.isDie)
            door.GetComponent<ModelRenderer>().Alive()?.Shake(door.Object.Right * Jolts, 0.001f, Jolts);
        if (trodden == Complains)
            FightWords.Say(door.Object, TI18N.GetLang("DoorIsMat"), WordsSeconds + 1);
    }

    private sealed record Neighbour(ModelRenderer Body, Vector3 Place)
    {
        public bool Runs { get; set; }
        public bool HasTrodden { get; set; }
    }
}
