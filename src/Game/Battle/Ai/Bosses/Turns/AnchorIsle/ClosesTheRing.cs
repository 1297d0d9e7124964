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
    private const float DanceSeconds = 2.6f, Wide = 1.5f, Slow = 40, Fast = 230;

    private const float RingSize = 1.9f, OverGround = 0.05f, Begins = 1, WordsSeconds = 1.8f, HintAfter = 2, LiesSeconds = 5.5f;

    private readonly string[] words = TI18N.GetLang("FullCircleWords").Split('|');
    private readonly List<(SceneObject Who, Vector3 Place)> waiting = [];
    private SceneObject ring = null!;
    private Vector3 centre;
    private float joinedAt, closedAt, turn;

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
            Dance(hero);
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
        else if (Since > joinedAt + HintAfter)
            Hint(waiting.Count > 0 ? "TurnJoinHands" : "TurnLastHand");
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

    private void Close(CharacterState hero)
    {
        closedAt = Time.Seconds;
        ring.Active = false;
        Mind.Lie(Vector3.UnitZ, 0);
        centre = Ground(line.Aggregate(hero.Object.Position + Guest.Object.Position, static (sum, one) => sum + one.Position) / (line.Count + 2), 2, Middle) with { Y = Middle.Y };
        turn = Maths.Bearing(hero.Object.Position - centre);
        FightSounds.Say("big-one");
        Mind.Speak(words[Joiners], DanceSeconds);
    }

    private void Dance(CharacterState hero)
    {
        turn += Maths.Lerp(Slow, Fast, (Time.Seconds - closedAt) / DanceSeconds) * Time.Delta;
        SceneObject[] all = [hero.Object, Guest.Object, .. line];
        for (var n = 0; n < all.Length; n++)
        {
            var place = centre + Vector3.Transform(Vector3.UnitZ * Wide, Maths.Turn(turn + n * 360f / all.Length, Vector3.UnitY));
            var next = all[(n + 1) % all.Length].Position;
            Link(n, all[n].Position, next);
            if (all[n] != Guest.Object)
            {
                Put(all[n], place, all[n].GetComponent<CharacterState>() == null ? next : centre);
                continue;
            }

            Guest.Object.Position = Vector3.Lerp(Guest.Object.Position, place, Math.Min(1, 10 * Time.Delta));
            Guest.Object.LookAt(centre with { Y = Guest.Object.Position.Y });
            if (Guest.GetComponent<ModelRenderer>() is { IsActing: false })
                Pose("span");
        }
    }
}
