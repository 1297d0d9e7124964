using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Those who come running when a bell stirs. One sees them only while one watches it, and meanwhile nobody else who stands on the square, of flesh or stone.</summary>
internal sealed class SquareCrowd
{
    private const float Sight = 20, Speed = 2.3f, TurnsIn = 0.35f, CheerSeconds = 2.1f;

    /// <summary>Who comes out of the sky lands after so long, flat for a moment, and all others leave the ground.</summary>
    public const float FallSeconds = 0.55f;
    private const float Hops = 0.2f, HopSeconds = 0.34f, HopsLater = 0.025f, Flat = 0.35f, Springs = 5, SpringPace = 18;

    /// <summary>However large somebody was in their own place, here they stand among others.</summary>
    private const float Least = 0.5f, Most = 1.25f, Widest = 1.15f;

    /// <summary>In a row nobody has less room than this, there is so much between two of them, and so much of their width counts.</summary>
    private const float Narrowest = 0.5f, Gap = 0.06f, Sleeves = 0.8f;

    /// <summary>In turn; whoever can't do that is glad in a way of their own.</summary>
    private static readonly string[] Cheers = ["hurray", "jig", "claps", "hurray", "bows"];
    private const string OwnCheer = "victory";

    /// <summary>How whoever has a shield stands without it before their face.</summary>
    private const string AtEase = "chat";

    private readonly Vector3 middle;
    private readonly HashSet<ModelRenderer> away = [];
    private readonly List<ModelRenderer> near = [];
    private readonly IReadOnlyList<MajorCityStatue> statues;
    private readonly List<Member> members = [];
    private bool isDancing;

    public SquareCrowd(Vector3 middle)
    {
        this.middle = middle;
        statues = World.FindComponents<MajorCityStatue>();
    }

    /// <summary>What everybody looks up at.</summary>
    public Vector3 Seen { get; set; }

    /// <summary>How tall somebody stands there.</summary>
    public static float HeightOf(Model looks) => Math.Clamp(looks.Plain.High.Y, Least, Most);

    /// <summary>The room that somebody takes there. Others may stand behind their sleeves, not in their belly.</summary>
    public static float WidthOf(Model looks, float least = 0) =>
        Math.Max(2 * looks.Girth, (looks.Plain.High.X - looks.Plain.Low.X) * Sleeves) * SizeOf(looks, least);

    /// <summary>Where those of a row stand, beside each other, with its middle at 0.</summary>
    /// <param name="wide">The room that each of them takes.</param>
    public static float[] Row(IReadOnlyList<float> wide)
    {
        var (places, end) = (new float[wide.Count], 0f);
        for (var i = 0; i < wide.Count; i++)
        {
            var half = Math.Max(wide[i], Narrowest) / 2;
            places[i] = end + half;
            end += 2 * half + Gap;
        }

        return Array.ConvertAll(places, place => place - (end - Gap) / 2);
    }

    private static float SizeOf(Model looks, float least) =>
        Math.Max(HeightOf(looks) / looks.Plain.High.Y, Math.Min(least / looks.Plain.High.Y, Widest / (looks.Plain.High.X - looks.Plain.Low.X)));

    /// <param name="at">When they come into the picture.</param>
    /// <param name="least">So tall they are at least, if that doesn't make them too wide.</param>
    public void Add(Model looks, Vector3 from, Vector3 place, float at, float least = 0)
    {
        var way = from == place ? -Vector3.UnitZ : place - from; // who is there already looks at the player
        var size = SizeOf(looks, least);
        var made = new SceneObject("Guest") { Position = from, Rotation = TalkPlace.Towards(default, way), LocalScale = new Vector3(size) };
        var body = made.AddComponent<ModelRenderer>();
        (body.Model, body.Presence, body.Peace, body.Mien, body.HasHandsFree) = (looks, 0, 1, Mien.Named("glad"), true); // no sword is before a friend's face
        members.Add(new Member(body, from, place, at));
    }

    /// <param name="age">Seconds since the picture began.</param>
    /// <param name="cheersAt">From then on they cheer,</param>
    /// <param name="eye">and turn to whoever looks at them.</param>
    public void Move(float age, float cheersAt, Vector3 eye)
    {
        HideOthers();
        ShowStatues(false); // whom they honour is known only a while after the town is there

        var hero = CharacterManager.player.Alive()?.GetComponent<ModelRenderer>();
        var landed = members.Exists(static member => member.Falls) ? age - FallSeconds : -1;
        foreach (var (i, member) in members.Index())
        {
            var (body, way) = (member.Body, member.Place - member.From);
            var run = member.Falls ? MathF.Pow(Math.Clamp((age - member.At) / FallSeconds, 0, 1), 2) : Math.Clamp((age - member.At) * Speed / Math.Max(way.Length(), 0.01f), 0, 1);
            body.Presence = age >= member.At ? 1 : 0;
            var isHero = hero != null && hero.Model == body.Model;
            if (isHero)
                (body.Weapon, body.Worn) = (hero!.Weapon, hero.Worn); // what they wear comes a moment after the town
            body.Object.Position = member.From + way * run;
            if (member.Falls && landed > 0)
                body.Object.LocalScale = new Vector3(member.Size) * new Vector3(1, 1 - Flat * MathF.Exp(-Springs * landed) * MathF.Cos(SpringPace * landed), 1);
            else if (!member.Falls && (landed - i * HopsLater) / HopSeconds is > 0 and < 1 and var hop)
                body.Object.Position += Vector3.UnitY * (Hops * MathF.Sin(MathF.PI * hop));
            if (!member.Falls && run < 1 != member.Runs)
                _ = (member.Runs = run < 1) ? body.Play("run") : body.Play(AtEase) || body.Play("idle");
            var cheer = age - cheersAt - i % 5 * 0.13f;
            var isTurned = cheer > 0 || cheersAt == 0;
            var to = (isTurned ? eye : Seen) - body.Object.Position;
            if (run < 1 && !member.Falls)
                to = isTurned && Vector3.Dot(way, to) > 0 ? Vector3.Normalize(way) + Vector3.Normalize(to with { Y = 0 }) : way; // one reads their name already, and sees whose it is
            body.Object.Rotation = Quaternion.Slerp(body.Object.Rotation, TalkPlace.Towards(default, to), Math.Min(1, Time.RealDelta / TurnsIn * 3));
            body.Gaze = run == 1 && !isTurned ? Seen : null;
            if (run < 1 || isDancing || cheer < member.Cheers * CheerSeconds)
                continue;
            if (isHero || !body.Act(Cheers[(i + member.Cheers) % Cheers.Length]))
                _ = body.Act(OwnCheer + Model.Look) || body.Act(OwnCheer); // whoever has a shield looks otherwise: it hides no happy face
            member.Cheers++;
        }
    }

    /// <summary>A point over somebody's head, where they stand or run just now.</summary>
    public Vector3? Over(Model? looks) => members.Find(member => member.Body.Model == looks)?.Body is { } body ? body.Object.Position + Vector3.UnitY * (looks!.Plain.High.Y * body.Object.LocalScale.Y) : null;

    /// <summary>A bell hums, and they do what it will ask of foes in fights (<see cref="BellDeed"/>): one sees what one is after.</summary>
    public void Hear(int bell, float seconds)
    {
        isDancing = true;
        foreach (var (i, member) in members.Index())
            BellDeed.Show(bell, member.Body.Object, seconds, place: i);
    }

    /// <summary>They go at once, and who was there before is there again: the player's hero would stand there twice.</summary>
    public void Leave()
    {
        foreach (var member in members)
            member.Body.Alive()?.Object.DestroyNow();
        foreach (var body in away)
        {
            if (body != null)
                body.Presence = 1;
        }

        ShowStatues(true);
    }

    /// <summary>Some only come by while one watches, on foot or in the saddle.</summary>
    private void HideOthers()
    {
        near.Clear();
        ModelRenderer.FindNear(middle, Sight, near);
        away.UnionWith(near.Where(static body => body.GetComponent<NPCMotion>() != null || body.Object.GetComponentBelow<CharacterState>() != null));
        foreach (var body in away)
        {
            if (body != null)
                body.Presence = 0;
        }
    }

    private void ShowStatues(bool isShown)
    {
        foreach (var statue in statues)
        {
            if (statue != null && statue.statueModel.Alive() is { } looks)
                looks.Active = isShown;
        }
    }

    private sealed class Member(ModelRenderer body, Vector3 from, Vector3 place, float at)
    {
        public ModelRenderer Body { get; } = body;
        public Vector3 From { get; } = from;
        public Vector3 Place { get; } = place;
        public float At { get; } = at;
        public bool Falls { get; } = from.Y > place.Y + 1;
        public float Size { get; } = body.Object.LocalScale.Y;
        public bool Runs { get; set; }
        public int Cheers { get; set; }
    }
}
