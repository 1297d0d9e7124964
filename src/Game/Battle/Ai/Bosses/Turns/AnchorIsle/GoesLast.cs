using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// She has been pushed from behind, so this time she goes last. But her parade has grown: it leaves the picture before her, and comes in again behind her, where she never looks. Whoever pushes
/// the one before her has them all go over, out of the picture, round the whole isle, and onto her back.
/// </summary>
internal sealed class GoesLast(Boss_AI mind, CharacterState guest, BossActNode act) : Parade(mind, guest, act, Crowd)
{
    private static readonly string[] Crowd = ["gw_021", "gw_022", "gw_020", "gw_052", "gw_021", "gw_020", "gw_022", "gw_021", "gw_052", "gw_020", "gw_022"];

    /// <summary>So many stand behind her, the player's friends first. The next ones are so far from her, and all others so far apart; she stands so far from the middle of her floor, and into it.</summary>
    private const int Behind = 5;
    private const float First = 1.1f, Apart = 0.78f, Aside = 0.8f, Inwards = 0.5f;

    /// <summary>How fast she goes there, how soon one after the other comes, and when all stand. So long one sees who is behind her.</summary>
    private const float Pace = 4, JoinSeconds = 0.09f, AllStand = 1.8f, Reads = 0.9f;

    /// <summary>Each knocks over the next after so long. From where they leave the picture to where they come in again it takes this long. Who waits too long sees it happen by itself.</summary>
    private const float Next = 0.16f, RoundTheIsle = 1.3f, Patience = 5, Rumbles = 0.22f;

    private const float Room = 2.6f;

    private Vector3 place, ahead;
    private float pushedAt, rumblesAt;
    private bool isSure;

    protected override string? Tip => "TurnGoesLast";

    protected override string Fallen => "RoundTheIsle";

    public override bool LooksAway => true;

    public override bool TakesBlows => true;

    public override float RoomBeside => Room;

    /// <summary>Once she has been pushed there is nothing more to do.</summary>
    public override (float Done, int All) Progress => pushedAt > 0 ? (1, 1) : default;

    protected override float Waits => 20;

    protected override bool IsDone => pushedAt > 0 && Time.Seconds > pushedAt + All * Next + RoundTheIsle;

    public override SceneObject? Beckons => Ring.Active && !IsNear(Behind) ? Ring : null;

    private bool AreThere => Since > AllStand;

    public override void Begin()
    {
        base.Begin();
        ahead = HerosSide; // whoever steers has the next one before them
        place = Beyond(Inwards) - ahead * Aside;
        Mind.PutUp(Guest.Object.Position);
        Ring.Active = false;
    }

    public override void Play()
    {
        Guest.Object.Position = Maths.MoveTowards(Guest.Object.Position, place, Pace * Time.Delta);
        Guest.Object.LookAt(Guest.Object.Position + ahead);
        if (pushedAt > 0)
        {
            GoRound();
            return;
        }

        while (Line.Count < All && Since > Line.Count * JoinSeconds)
            Join(PlaceOf(Line.Count));
        for (var n = 0; n < Line.Count; n++)
            Send(n, PlaceOf(n), PlaceOf(n) + ahead);
        if (!AreThere || CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (!isSure)
        {
            isSure = Ring.Active = true;
            Ring.Position = PlaceOf(Behind) + Vector3.UnitY * OverGround;
            Stand();
            Say("GoesLast", 2 * WordsSeconds);
        }

        if (Since > AllStand + Reads && Strikes(hero) && Enumerable.Range(Behind, Line.Count - Behind).Any(IsNear) || Since > AllStand + Patience)
            Push(hero);
    }

    /// <summary>The first ones stand behind her, all others before her.</summary>
    private Vector3 PlaceOf(int n) => place + ahead * (n < Behind ? -First - n * Apart : First + (n - Behind) * Apart);

    private void Push(CharacterState hero)
    {
        pushedAt = Time.Seconds;
        Ring.Active = false;
        hero.Object.LookAt(Line[Behind].Position with { Y = hero.Object.Position.Y });
        FightSounds.Tell("critical", hero);
        Boss_AI.HoldBreath();
    }

    /// <summary>Before her they fall out of the picture; one hears them go round, and then they come from behind.</summary>
    private void GoRound()
    {
        var (since, before) = (Time.Seconds - pushedAt, Line.Count - Behind);
        for (var n = Behind; n < Line.Count; n++)
            Topple(n, ahead, since - (n - Behind) * Next, n - Behind);
        for (var n = Behind - 1; n >= 0; n--)
            Topple(n, ahead, since - RoundTheIsle - (Line.Count - 1 - n) * Next, Line.Count - 1 - n);
        if (since < before * Next || since > before * Next + RoundTheIsle || Time.Seconds < rumblesAt)
            return;
        if (rumblesAt == 0)
            Say("NobodyBehindHer", RoundTheIsle);
        rumblesAt = Time.Seconds + Rumbles;
        FightSounds.Tell("bump", Guest);
        ThirdCamera.instance.Alive()?.DoShake(1);
    }
}
