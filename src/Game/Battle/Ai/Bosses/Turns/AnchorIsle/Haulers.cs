using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// All who pull at a guest's chain, to pull him out of the ground: in one row, in one rhythm, and the chain goes through everybody's hands. With each heave he is drawn out and longer, and in between he sits down again.
/// </summary>
internal sealed class Haulers(CharacterState guest, Vector3 middle, Vector3 outwards) : Trick
{
    private const int Links = 30;
    private const string Mouse = "tin_mouse", Anchor = "gw_020";

    /// <summary>So much room each has, and so fast they take their place. Who joins them comes running from so far.</summary>
    private const float Apart = 0.55f, FriendsApart = 0.8f, MouseApart = 0.7f, InAHeap = 0.3f, Joins = 5, ComesFrom = 3;

    /// <summary>Further back than this the row bends into the picture, by so many degrees: all of them are seen. Who has come so near to their place takes hold.</summary>
    private const float Straight = 1.7f, Bends = 60, Near = 0.4f;

    private const float AnchorSize = 0.9f, MouseSize = 0.8f;

    /// <summary>So long from one heave to the next, so soon they are furthest back, for so long; then they have to give.</summary>
    private const float Beat = 0.95f, HeaveSeconds = 0.2f, HeldFor = 0.46f;

    /// <summary>Who has no hands leans forward, and with each heave back, so many degrees and so far.</summary>
    private const float LeansForward = -8, LeansBack = 34, Sways = 0.26f;

    /// <summary>With each heave he is drawn so far out and so much longer.</summary>
    private const float Lifts = 0.24f, Stretch = 0.16f;

    /// <summary>Whoever steers gets no nearer to him than this.</summary>
    private const float Nearest = 0.8f;

    /// <summary>Where a mouse holds it.</summary>
    private static readonly Vector3 InTeeth = new(0, 0.2f, 0.42f);

    private readonly Tether chain = new(guest.Object.Parent!, "chain_links", Links);
    private readonly HashSet<SceneObject> holding = [];
    private float beatAt;

    /// <summary>One after the other; whoever steers is before them.</summary>
    public List<SceneObject> All { get; } = [];

    /// <summary>From 0, where they give, to 1, where they pull with all they have.</summary>
    public float Heaved
    {
        get
        {
            var since = Time.Seconds - beatAt;
            return since < HeaveSeconds ? Maths.Smooth(since / HeaveSeconds) : 1 - Maths.Smooth(Math.Clamp((since - HeldFor) / (Beat - HeldFor), 0, 1));
        }
    }

    /// <summary>One of his own people comes running, or a mouse.</summary>
    public SceneObject Join(Vector3 first, bool isMouse = false)
    {
        var model = isMouse ? Mouse : Anchor;
        var one = new SceneObject(model, guest.Object.Parent) { Position = first + outwards * (ComesFrom + Apart * All.Count), LocalScale = new Vector3(isMouse ? MouseSize : AnchorSize) }.LookLike(model);
        All.Add(one);
        return one;
    }

    /// <summary>Who has helped before, and looks on.</summary>
    public void CallBack() => All.AddRange(guest.Object.Parent!.Children.Where(static one => one.Name is Anchor or Mouse && one.GetComponent<CharacterState>() == null).OrderBy(static one => one.Name == Mouse));

    /// <summary>Whoever steers stands in that row, too, as one sees it best.</summary>
    /// <returns>How far from him they are.</returns>
    public float Hold(CharacterState hero)
    {
        var off = BattleUtil.Flat(hero.Object.Position - middle);
        var far = Vector3.Dot(off, outwards);
        hero.pm!.FastMove((outwards * Math.Max(far, Nearest) - off) * Math.Min(1, Joins * Time.Delta), false);
        return far;
    }

    /// <summary>Asked in each picture: they stand behind whoever is the first.</summary>
    /// <param name="hero">Whoever steers, if they pull with them.</param>
    public void Stand(Vector3 first, CharacterState? hero, bool areResting = false, bool areDown = false)
    {
        KeepTime(hero, areResting || areDown);
        var off = 0f;
        var side = Maths.Bearing(outwards);
        var back = Maths.Towards(side + Math.Clamp(MathF.IEEERemainder(Maths.Bearing(ThirdCamera.Into) - side, 360), -Bends, Bends), 1);
        foreach (var one in All)
        {
            var hasHands = one.GetComponent<CharacterState>() != null;
            off += (areDown ? InAHeap : 1) * (one.Name == Mouse ? MouseApart : hasHands ? FriendsApart : Apart);
            var place = first + outwards * Math.Min(off, Straight) + back * Math.Max(0, off - Straight);
            if (BattleUtil.ReachPos(one.Position, place, Near))
                holding.Add(one);
            var step = BattleUtil.Flat(place + outwards * (hasHands ? 0 : Sways * Heaved) - one.Position) * Math.Min(1, Joins * Time.Delta);
            if (one.GetComponent<CharacterState>() is { pm: { } feet })
                feet.FastMove(step, false);
            else
                one.Position += step;
            one.FaceTo(middle);
            if (!hasHands)
                one.GetComponent<ModelRenderer>()!.Leans = LeansForward + LeansBack * Heaved;
        }
    }

    /// <summary>Heave! All at once, and the ground feels it; while he pulls, or they lie there, nobody does.</summary>
    private void KeepTime(CharacterState? hero, bool areResting)
    {
        if (Time.Seconds < beatAt + Beat || areResting)
            return;
        beatAt = Time.Seconds;
        foreach (var one in hero != null ? All.Append(hero.Object) : All)
        {
            if (one.GetComponent<CharacterState>() != null)
                one.GetComponent<ModelRenderer>().Alive()?.Act("heaves", hold: Beat);
        }

        Rolling.Dust(middle);
        FightSounds.Tell("haul", guest);
    }

    /// <summary>From his ring through all hands, or to where its end lies.</summary>
    public void Span(CharacterState? hero, Vector3 end, float slack)
    {
        var all = All.Where(holding.Contains);
        if (hero != null)
            all = all.Prepend(hero.Object);
        Func<Vector3>[] hands = [.. all.Select(Grip)];
        chain.Thread(Tether.InRing(guest.Object), hands.Length > 0 ? hands : [() => end], slack, middle.Y);
    }

    /// <summary>In both hands, and who has none in what takes their place.</summary>
    private static Func<Vector3> Grip(SceneObject one) => one.GetComponent<CharacterState>() != null ? Tether.InHands(one) : one.Name == Mouse ? Tether.On(one, Bone.Root, InTeeth) : Tether.InRing(one);

    /// <summary>So high he sits, and gives by so much of a heave.</summary>
    public void DrawOut(float high, float heaved)
    {
        guest.Object.Position = middle + Vector3.UnitY * (high + Lifts * heaved);
        guest.Object.LookAt(guest.Object.Position + outwards);
        guest.GetComponent<ModelRenderer>()!.Shape = Matrix4x4.CreateScale(1 - Stretch / 2 * heaved, 1 + Stretch * heaved, 1 - Stretch / 2 * heaved);
    }

    /// <summary>They fly up, and lie over each other.</summary>
    public void Topple(float seconds)
    {
        foreach (var one in All)
        {
            if (one.GetComponent<CharacterState>() is { } friend)
                friend.GetComponent<ModelRenderer>().Alive()?.Act("flops");
            else
                Tossed.Begin(one, () => one.Position with { Y = middle.Y }, 1, seconds, 1);
        }
    }

    public void DropChain()
    {
        chain.LetGo();
        guest.GetComponent<ModelRenderer>()!.Shape = null;
    }

    /// <summary>It is over.</summary>
    /// <param name="place">From now on whoever has come to help sits there, the next so far to the right; without it they are gone.</param>
    public void LetGo(Func<float, Vector3>? place)
    {
        const float high = 1.7f, seconds = 1.1f;
        var aside = 0f;
        DropChain();
        foreach (var one in All.Where(static one => one != null && one.GetComponent<CharacterState>() == null))
        {
            if (place == null)
            {
                one.Destroy();
                continue;
            }

            var seat = place(aside);
            aside += 2 * Apart;
            Tossed.Begin(one, () => seat, high, seconds, 1, () => one.LookAt(one.Position - ThirdCamera.Into));
        }
    }
}
