using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He is a chain now, and everybody is to hold hands. But a chain has an end, and whoever takes the last hand is the last one: until whoever leads them all takes it. A ring has no
/// last link.
/// </summary>
internal sealed class ClosesTheRing(Boss_AI mind, CharacterState guest, BossActNode act) : ComesInTow(mind, guest, act)
{
    /// <summary>How many wait for the chain to come by, and how far from the middle of his floor, to the left and to the right.</summary>
    private const int Joiners = 2;
    private const float Far = 2.8f, Near = 1.25f, There = 0.8f, LateSeconds = 4;

    /// <summary>So long one sees who is the last one now before one can take that hand, and so near one has to come.</summary>
    private const float Looks = 1, Takes = 0.9f;

    /// <summary>The ring goes round, faster and faster, and then they all fall down.</summary>
    private const float DanceSeconds = 3, Wide = 1.15f, WideRing = 5.4f, Fast = 260;

    /// <summary>Two links between their hands, so large; so high, and so much of the way to each other, those hands reach.</summary>
    private const int Joined = 2;
    private const float Joint = 0.24f, Reach = 0.3f;

    private const float RingSize = 1.9f, OverGround = 0.05f, Begins = 1, WordsSeconds = 1.8f, LiesSeconds = 5.5f;

    private readonly string[] words = TI18N.GetLang("FullCircleWords").Split('|');
    private readonly List<(SceneObject Who, Vector3 Place)> waiting = [];
    private readonly List<SceneObject> dancers = [], joints = [];
    private SceneObject ring = null!;
    private Vector3 centre;
    private float joinedAt, closedAt, turn;

    protected override string? Tip => waiting.Count > 0 ? "TurnJoinHands" : "TurnLastHand";

    protected override float Waits => 20;

    protected override bool IsDone => closedAt > 0 && Time.Seconds > closedAt + DanceSeconds;

    public override SceneObject? Beckons => closedAt > 0 ? null : ring;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.TidyUp(); // now it is about people
        var friends = Friends.Take(Joiners).ToArray();
        for (var n = 0; n < Joiners; n++)
        {
            var place = Ground(Middle + HerosSide * (n == 0 ? -Far : Far), 1, Middle);
            waiting.Add((n < friends.Length ? friends[n].Object : Show(LinkModel, place + Vector3.UnitY * Hangs, Hangs), place));
        }

        ring = Show(Ring, waiting[0].Place, RingSize);
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (closedAt > 0)
        {
            Dance();
            return;
        }

        foreach (var (who, place) in waiting)
        {
            if (who.GetComponent<CharacterState>().Alive() is { } friend)
                Await(friend, place);
        }

        var here = hero.Object.Position;
        Tow(here);
        if (Since > Begins && waiting.Find(one => (Since > LateSeconds || Between(one.Who.Position, one.Place) < There) && Comes(one.Who, here)) is { Who: not null } met)
            Join(met);
        var next = waiting.Count > 0 ? waiting.MinBy(one => Between(one.Who.Position, here)).Who : line[^1];
        ring.Position = next.Position with { Y = here.Y + OverGround };
        if (waiting.Count == 0 && Since > joinedAt + Looks && Between(here, next.Position) < Takes)
            Close(hero);
    }

    public override void End()
    {
        base.End();
        ring.Destroy();
        foreach (var thing in joints.Concat(line.Concat(waiting.Select(static one => one.Who)).Where(static one => one.GetComponent<CharacterState>() == null)))
            thing.Destroy();
        foreach (var friend in Friends)
            Rest(friend, false);
        if (!IsDone)
        {
            Boast("StillTheLast", WordsSeconds);
            return;
        }

        foreach (var friend in Friends)
            friend.GetComponent<ModelRenderer>().Alive()?.Act("flops");
        Mind.Speak(words[^1], 2 * WordsSeconds);
        Mind.Outwit("laugh", LiesSeconds, Guest.Object.Position - centre, 0.25f);
    }

    /// <summary>The chain comes by: whoever leads it, he himself, or somebody behind him.</summary>
    private bool Comes(SceneObject who, Vector3 hero) => Between(who.Position, hero) < Near || Between(who.Position, Guest.Object.Position) < Near;

    private void Join((SceneObject Who, Vector3 Place) one)
    {
        waiting.Remove(one);
        line.Add(one.Who);
        joinedAt = Since;
        FightSounds.Tell("haul", Guest);
        ThirdCamera.instance.Alive()?.DoShake(1);
        Mind.Speak(words[Joiners - 1 - waiting.Count], WordsSeconds);
    }

    /// <summary>All of them take hands in the middle of his floor, where one sees it.</summary>
    private void Close(CharacterState hero)
    {
        closedAt = Time.Seconds;
        LetGo();
        Mind.Lie(Vector3.UnitZ, 0);
        dancers.AddRange([hero.Object, .. line, Guest.Object]);
        for (var n = 0; n < dancers.Count * Joined; n++)
            joints.Add(Show(LinkModel, Middle, Joint));
        centre = Middle;
        turn = Maths.Bearing(hero.Object.Position - centre);
        (ring.Position, ring.LocalScale) = (centre + Vector3.UnitY * OverGround, new Vector3(WideRing, 1, WideRing));
        FightSounds.Say("big-one");
        Mind.Speak(words[Joiners], DanceSeconds);
    }

    private void Dance()
    {
        var gone = (Time.Seconds - closedAt) / DanceSeconds;
        turn += Fast * gone * Time.Delta;
        for (var n = 0; n < dancers.Count; n++)
        {
            var one = dancers[n];
            if (one == Guest.Object)
                one.Position = Vector3.Lerp(one.Position, OnRing(n), Math.Min(1, 10 * Time.Delta));
            else
                Put(one, OnRing(n), centre);
            one.LookAt(centre with { Y = one.Position.Y });
            if (one.GetComponent<ModelRenderer>() is { IsActing: false } body)
                body.Act("span");
            Join(one.Position, dancers[(n + 1) % dancers.Count].Position, n * Joined);
        }
    }

    /// <summary>Their hands meet.</summary>
    private void Join(Vector3 one, Vector3 next, int first)
    {
        for (var n = 0; n < Joined; n++)
        {
            var joint = joints[first + n];
            joint.Position = Vector3.Lerp(one, next, Maths.Lerp(Reach, 1 - Reach, (n + 0.5f) / Joined)) + Vector3.UnitY * Hand;
            joint.LookAt(next with { Y = joint.Position.Y });
            joint.Angles += new Vector3(0, 0, n % 2 * 90);
        }
    }

    private Vector3 OnRing(int n) => centre + Vector3.Transform(Vector3.UnitZ * Wide, Maths.Turn(turn + n * 360f / dancers.Count, Vector3.UnitY));
}
