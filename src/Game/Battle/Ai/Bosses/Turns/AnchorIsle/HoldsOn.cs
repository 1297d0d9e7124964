using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He takes the hand of whoever steers and never lets go. So each of their blows swings him round, faster and faster, until he flies. Alone that is no fun: the second time friends hold on to
/// him, too, and when all of them come down he is in their middle.
/// </summary>
internal sealed class HoldsOn(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Swings = 6;

    /// <summary>Each blow makes him so much faster, in degrees a second, and he takes so much of a second to get there.</summary>
    private const float Faster = 95, Gathers = 3;

    /// <summary>How far he is from the hero, and how high he hangs, at rest and at his fastest; by then he lies in the air, his heels outwards.</summary>
    private const float Near = 1.25f, Far = 2.1f, High = 0.75f, Flat = 0.21f;

    /// <summary>Whoever holds on to him is so much further out, and so many degrees behind.</summary>
    private const float Apart = 1.15f, Lags = 16;

    /// <summary>Hands, over the ground and in front of a body, and the chain between them.</summary>
    private const float Hand = 0.75f, Arm = 0.4f, Slack = 0.25f;
    private const int Stretches = 4;

    /// <summary>He has said it before blows count, goes round so long once he is fast enough, and flies so long.</summary>
    private const float Reads = 1, Whirls = 0.8f, FlySeconds = 1.3f, Sky = 2.2f, Turns = 2.5f;

    /// <summary>Alone he comes down so far to the side, and with friends behind the hero, as one sees it.</summary>
    private const float Away = 3.2f, BehindHero = 1.5f;

    /// <summary>Friends come down beside him, to the left and to the right.</summary>
    private const float Beside = 1.6f, FriendsHigh = 2, LiesSeconds = 5, WordsSeconds = 1.7f;

    private const string HisPeople = "gw_020";
    private const int Friendly = 2;

    /// <summary>Who holds on to him: friends, or else some of his own people.</summary>
    private readonly List<SceneObject> line = [];
    private readonly List<Tether> chains = [];
    private Vector3 from, to;
    private float turn, pace, fastAt = float.MaxValue, flewAt = float.MaxValue;
    private int swings;

    public override bool TakesBlows => !HasFlown;

    public override bool LooksAway => true;

    public override bool IsUp => HasFlown;

    public override (float Done, int All) Progress => (swings, Swings);

    protected override float Waits => 18;

    protected override float Glance => 7;

    protected override bool IsDone => Time.Seconds > flewAt + FlySeconds;

    private bool HasFlown => flewAt < float.MaxValue;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        if (CharacterManager.Steered is { } hero)
            turn = Maths.Bearing(Guest.Object.Position - hero.Object.Position);
        if (IsEncore)
            Gather();
        for (var n = 0; n <= line.Count; n++)
            chains.Add(new Tether(Guest.Object.Parent!, "chain_links", Stretches));
        Mind.PutUp(CharacterManager.Steered is { } near ? At(near, 0) : Middle);
        FightSounds.Tell("haul", Guest);
    }

    public override void Play()
    {
        if (HasFlown)
        {
            Fling(from, to, Sky, Turns, Math.Min(1, (Time.Seconds - flewAt) / FlySeconds));
            return;
        }

        if (!IsEncore)
            StandBack();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (StrikesAnew(hero) && Since > Reads && swings < Swings)
            Swing();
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

    /// <summary>Friends first; where there are too few some of his own people take their places.</summary>
    private void Gather()
    {
        foreach (var friend in Friends.Take(Friendly))
        {
            Rest(friend, true);
            line.Add(friend.Object);
        }

        while (line.Count < Friendly)
            line.Add(Show(HisPeople, Middle));
    }

    /// <summary>What a blow does.</summary>
    private void Swing()
    {
        swings++;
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
        LetGo();
        var here = hero.Object.Position;
        var side = Maths.RightOf(IntoPicture);
        var way = IsEncore ? IntoPicture * BehindHero : (Vector3.Dot(Middle - here, side) < 0 ? -side : side) * Away;
        (from, to) = (Guest.Object.Position, Ground(here + way, 2, Middle));
        var aside = side * Beside;
        foreach (var friend in line.Select(static one => one.GetComponent<CharacterState>().Alive()).OfType<CharacterState>())
        {
            Lofted.Begin(friend, to + aside - friend.Object.Position, FriendsHigh, FlySeconds, 2, () => friend.GetComponent<ModelRenderer>().Alive()?.Act("flops"));
            aside = -aside;
        }

        Boss_AI.HoldBreath();
        FightSounds.Say("big-one");
        ThirdCamera.instance.Alive()?.DoShake(3);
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
            else
                one.Alive()?.Destroy();
        }
    }
}
