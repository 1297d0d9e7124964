using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He takes the hand of whoever steers and never lets go. So each of their blows swings him round, faster and faster, until he flies. Alone that is no fun: the second time another one holds on
/// with each blow, friends first and then his own people, and when all of them come down he is in their middle.
/// </summary>
internal sealed class HoldsOn(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Swings = 6;

    /// <summary>Each blow makes him so much faster, in degrees a second, and he takes so much of a second to get there.</summary>
    private const float Faster = 95, Gathers = 3;

    /// <summary>How far he is from the hero, and how high he hangs, at rest and at his fastest; by then he lies in the air, his heels outwards.</summary>
    private const float Near = 1.25f, Far = 2.1f, High = 0.75f, Flat = 0.21f;

    /// <summary>Whoever holds on to him is so much further out, and so many degrees behind.</summary>
    private const float Apart = 0.95f, Lags = 26;

    /// <summary>Hands, over the ground and in front of a body, and the chain between them.</summary>
    private const float Hand = 0.75f, Arm = 0.4f, Slack = 0.25f;
    private const int Stretches = 4;

    /// <summary>He has said it before blows count, goes round so long once he is fast enough, and flies so long.</summary>
    private const float Reads = 1, Whirls = 0.8f, FlySeconds = 1.3f, Sky = 2.2f, Turns = 2.5f;

    /// <summary>Alone he comes down so far to the side, and with friends behind the hero, as one sees it.</summary>
    private const float Away = 3.2f, BehindHero = 1.5f;

    /// <summary>They come down beside him, to the left and to the right, the others beyond friends.</summary>
    private const float Beside = 1.5f, FriendsHigh = 2, FriendsTurn = 2, LiesSeconds = 5, WordsSeconds = 1.7f;

    /// <summary>What each blow costs him, of all health.</summary>
    private const float Felt = 0.02f;

    /// <summary>So many hold on to him at most; who isn't a friend comes from so far.</summary>
    private const string HisPeople = "gw_020";
    private const int Most = 4;
    private const float Comes = 3;

    /// <summary>Who holds on to him: friends, or else some of his own people.</summary>
    private readonly List<SceneObject> line = [];
    private readonly List<Tether> chains = [];

    /// <summary>They fly along.</summary>
    private readonly List<(SceneObject Who, Vector3 From, Vector3 To)> flung = [];
    private Vector3 from, to;
    private float turn, pace, fastAt = float.MaxValue, flewAt = float.MaxValue;
    private int swings;

    public override bool TakesBlows => !HasFlown;

    public override bool IsFelt => true;

    public override bool LooksAway => true;

    public override bool IsUp => HasFlown;

    public override (float Done, int All) Progress => (swings, Swings);

    protected override float Waits => 18;

    protected override float Glance => 5;

    protected override string? Tip => IsEncore ? "TurnSwingAll" : null;

    public override float RoomBeside => line.Count * Apart;

    protected override bool IsDone => Time.Seconds > flewAt + FlySeconds;

    private bool HasFlown => flewAt < float.MaxValue;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        if (CharacterManager.Steered is { } hero)
            turn = Maths.Bearing(Guest.Object.Position - hero.Object.Position);
        chains.Add(new Tether(Guest.Object.Parent!, "chain_links", Stretches));
        Mind.PutUp(CharacterManager.Steered is { } near ? At(near, 0) : Middle);
        FightSounds.Tell("haul", Guest);
    }

    public override void Play()
    {
        if (HasFlown)
        {
            var gone = Math.Min(1, (Time.Seconds - flewAt) / FlySeconds);
            Fling(from, to, Sky, Turns, gone);
            foreach (var (one, began, lands) in flung)
                Throw(one, began, lands, gone);
            return;
        }

        StandBack(line);
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (StrikesAnew(hero) && Since > Reads && swings < Swings)
            Swing(hero);
        pace += (swings * Faster - pace) * Math.Min(1, Gathers * Time.Delta);
        turn += pace * Time.Delta;
        Hang(hero);
        if (Time.Seconds > fastAt + Whirls)
            Fly(hero);
    }

    public override void End()
    {
        base.End();
        LetGo();
        foreach (var friend in flung.Select(static one => one.Who.GetComponent<CharacterState>().Alive()).OfType<CharacterState>())
        {
            CrowdAct.Lean(friend, Vector3.UnitZ, 0);
            friend.GetComponent<ModelRenderer>().Alive()?.Act("flops");
        }

        ComeBack();
        if (!IsDone)
        {
            Mind.Move(Ground(Guest.Object.Position, 2, Middle));
            Boast("StillTheLast", WordsSeconds);
            return;
        }

        Mind.Move(to);
        Rolling.Dust(to);
        Say(IsEncore ? "SwungTogether" : "SwungAlone", 2 * WordsSeconds);
        Mind.Outwit(IsEncore ? "laugh" : "headlong", LiesSeconds, IsEncore ? IntoPicture : to - from, IsEncore ? 0.25f : Turns);
    }

    /// <summary>Friends first, then some of his own people: they leap to the end of the line.</summary>
    private void JoinIn(CharacterState hero)
    {
        var place = At(hero, line.Count + 1);
        var next = Friends.Select(static friend => friend.Object).FirstOrDefault(friend => !line.Contains(friend)) ?? Show(HisPeople, place + Out(line.Count + 1) * Comes);
        var from = next.Position;
        line.Add(next);
        chains.Add(new Tether(Guest.Object.Parent!, "chain_links", Stretches));
        Put(next, place, Out(line.Count));
        foreach (var skin in next.GetComponentsBelow<ModelRenderer>())
            skin.Hop(from);
        FightWords.Say(next, TI18N.GetLang("MeToo"), WordsSeconds);
    }

    /// <summary>What a blow does.</summary>
    private void Swing(CharacterState hero)
    {
        swings++;
        Cost(Felt);
        if (IsEncore && line.Count < Most)
            JoinIn(hero);
        FightSounds.Tell("rush", Guest);
        ThirdCamera.instance.Alive()?.DoShake(1);
        Rolling.Dust(Guest.Object.Position);
        if (swings is 1 or 4)
            Say("Swung" + swings, WordsSeconds);
        if (swings == Swings)
            fastAt = Time.Seconds;
    }

    /// <summary>So fast he goes by now, as a share.</summary>
    private float Share => Math.Min(1, pace / (Swings * Faster));

    private Vector3 Out(int n) => Vector3.Transform(Vector3.UnitZ, Maths.Turn(turn - n * Lags * Share, Vector3.UnitY));

    private Vector3 At(CharacterState hero, int n) => hero.Object.Position + Out(n) * (Maths.Lerp(Near, Far, Share) + n * Apart);

    /// <summary>One behind the other, hand in hand, around whoever steers.</summary>
    private void Hang(CharacterState hero)
    {
        hero.Object.LookAt(hero.Object.Position + Out(0));
        Guest.Object.Position = At(hero, 0);
        Guest.Object.LookAt(hero.Object.Position);
        Mind.Roll(-Out(0), Flat * Share + 0.0001f, High * Share);
        var hand = hero.Object.Position + Vector3.UnitY * Hand + Out(0) * Arm;
        for (var n = 0; n < chains.Count; n++)
        {
            var (place, up) = (At(hero, n), Vector3.UnitY * (Hand + High * Share));
            if (n > 0)
                Put(line[n - 1], place, Out(n));
            chains[n].Span(hand, place + up - Out(n) * Arm, Slack * (1 - Share), Middle.Y);
            hand = place + up + Out(n) * Arm;
        }
    }

    private void Put(SceneObject one, Vector3 place, Vector3 outwards)
    {
        one.Position = one.GetComponent<CharacterState>() == null ? place + Vector3.UnitY * (High * Share) : Ground(place, 2, one.Position);
        one.LookAt(one.Position - outwards);
        if (one.GetComponent<CharacterState>().Alive() is { } friend)
            CrowdAct.Pose(friend, -outwards, Flat * Share + 0.0001f, High * Share);
    }

    private void Fly(CharacterState hero)
    {
        flewAt = Time.Seconds;
        var here = hero.Object.Position;
        var side = Maths.RightOf(IntoPicture);
        var way = IsEncore ? IntoPicture * BehindHero : (Vector3.Dot(Middle - here, side) < 0 ? -side : side) * Away;
        (from, to) = (Guest.Object.Position, Ground(here + way, 2, Middle));
        for (var n = 0; n < line.Count; n++)
        {
            var place = to + side * (Beside * (1 + n / 2) * (n % 2 == 0 ? 1 : -1));
            flung.Add((line[n], line[n].Position, Ground(place, 1, to)));
        }

        Mind.Left.AddRange(line.Where(static one => one.GetComponent<CharacterState>() == null)); // they lie beside him
        LetGo();
        Boss_AI.HoldBreath();
        FightSounds.Say("big-one");
        ThirdCamera.instance.Alive()?.DoShake(3);
    }

    /// <summary>Friends stay on the ground, and are only seen in the air.</summary>
    private void Throw(SceneObject one, Vector3 began, Vector3 lands, float gone)
    {
        if (one.GetComponent<CharacterState>().Alive() is not { } friend)
        {
            one.Position = Maths.Arc(began, lands, FriendsHigh, gone);
            return;
        }

        one.Position = Ground(Vector3.Lerp(began, lands, gone), 2, one.Position);
        CrowdAct.Pose(friend, lands - began, FriendsTurn * gone, 4 * FriendsHigh * gone * (1 - gone));
    }

    /// <summary>All of them, for once.</summary>
    private void LetGo()
    {
        chains.ForEach(static chain => chain.LetGo());
        chains.Clear();
        foreach (var one in line)
        {
            if (one.GetComponent<CharacterState>().Alive() is { } friend)
                CrowdAct.Lean(friend, Vector3.UnitZ, 0);
            else if (!HasFlown)
                one.Alive()?.Destroy();
        }

        line.Clear();
    }
}
