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
    private const float DanceSeconds = 2.6f, Wide = 1.5f, WideRing = 6.4f, Fast = 300;

    private const float RingSize = 1.9f, OverGround = 0.05f, Begins = 1, WordsSeconds = 1.8f, LiesSeconds = 5.5f;

    private readonly string[] words = TI18N.GetLang("FullCircleWords").Split('|');
    private readonly List<(SceneObject Who, Vector3 Place)> waiting = [];
    private readonly List<SceneObject> dancers = [];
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
        line.AddRange(Mind.Left);
        foreach (var link in line)
            link.LocalScale = new Vector3(Hangs);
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
        Mind.Left.AddRange(line.Concat(waiting.Select(static one => one.Who)).Where(static one => one.GetComponent<CharacterState>() == null));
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

    /// <summary>Everybody stands around it, with a link between two of them.</summary>
    private void Close(CharacterState hero)
    {
        closedAt = Time.Seconds;
        LetGo();
        Mind.Lie(Vector3.UnitZ, 0);
        var links = new Queue<SceneObject>(line.Where(static one => one.GetComponent<CharacterState>() == null));
        foreach (var one in (SceneObject[])[hero.Object, .. line.Except(links), Guest.Object])
        {
            dancers.Add(one);
            if (links.TryDequeue(out var link))
                dancers.Add(link);
        }

        dancers.AddRange(links);
        var sum = dancers.Aggregate(Vector3.Zero, static (sum, one) => sum + one.Position);
        centre = Ground(sum / dancers.Count, 2, Middle) with { Y = Middle.Y };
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
            var (one, place) = (dancers[n], OnRing(n));
            if (one != Guest.Object)
            {
                Put(one, place, one.GetComponent<CharacterState>() == null ? OnRing(n + 1) : centre);
                continue;
            }

            one.Position = Vector3.Lerp(one.Position, place, Math.Min(1, 10 * Time.Delta));
            one.LookAt(centre with { Y = one.Position.Y });
            if (Guest.GetComponent<ModelRenderer>() is { IsActing: false })
                Pose("span");
        }
    }

    private Vector3 OnRing(int n) => centre + Vector3.Transform(Vector3.UnitZ * Wide, Maths.Turn(turn + n * 360f / dancers.Count, Vector3.UnitY));
}
