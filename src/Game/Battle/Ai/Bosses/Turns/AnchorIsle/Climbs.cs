using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He shoots from the top of a heap of barrels, where nobody reaches him. His balls stay where they come down: whoever runs into one sends it back, and each
/// that meets him costs him a storey. The last one goes off under him: he flies up, and sits there black with soot. Where nobody steers he comes down by himself.
/// </summary>
internal sealed class Climbs(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    private const int Storeys = 3, MostBalls = 3;
    private const float High = 0.75f, Low = 0.46f, Period = 2.6f, Flight = 1.8f, OnAuto = 9;

    /// <summary>The last barrel takes him up, and a little towards whoever looks on.</summary>
    private const float FlightSeconds = 1.3f, Sky = 2.2f, Towards = 0.9f, Turns = 2, DazedSeconds = 6, WordsSeconds = 3.5f;

    /// <summary>Off whoever still stands where it comes down a ball bounces, so far aside: nobody sends one back by standing still.</summary>
    private const float Struck = 1.2f, Aside = 1.7f, BouncesHigh = 1.2f, BounceSeconds = 0.5f;

    private static readonly Colour Soot = new(0.3f, 0.28f, 0.32f);

    private readonly List<SceneObject> heap = [];
    private readonly List<Plaything> balls = [];
    private readonly PlaythingNode ball = new() { deed = PlaythingDeed.Rolls, model = "cannonball", sends = "cannonball", high = 0.3f, wide = 0.7f };
    /// <summary>Whoever plays is to see his face up there.</summary>
    private readonly float storey = CharacterManager.IsSteered ? Low : High;
    private float nextAt = 0.8f, blownUpAt;

    private Vector3 Lands => Middle - IntoPicture * Towards;

    protected override float Longest => !CharacterManager.IsSteered ? OnAuto : blownUpAt > 0 ? float.MaxValue : base.Longest;

    protected override bool IsDone => heap.Count == 0 && (!CharacterManager.IsSteered || Time.Seconds > blownUpAt + FlightSeconds);

    public override bool IsUp => true;

    public override bool IsTrick => true;

    public override (float Done, int All) Progress => (Storeys - heap.Count, Storeys);

    /// <summary>The place where the next one comes down is red: what one should run into is golden.</summary>
    public override SceneObject? Beckons => balls.Find(static ball => ball.Alive() is { IsNew: true }).Alive()?.Object;

    public override void Begin()
    {
        base.Begin();
        Guest.Invincible = false; // his own balls reach him
        for (var n = 0; n < Storeys; n++)
        {
            heap.Add(Show("powder_heap", Middle + Vector3.UnitY * (n * storey)));
            heap[n].LocalScale = new Vector3(1, storey / High, 1);
        }

        Mind.PutUp(Middle + Vector3.UnitY * (Storeys * storey));
    }

    public override void Play()
    {
        if (heap.Count == 0)
        {
            Fling(Middle, Lands, Sky, Turns, Math.Min(1, (Time.Seconds - blownUpAt) / FlightSeconds));
            return;
        }

        if (CharacterManager.IsSteered)
            Guest.Object.LookAt(Guest.Object.Position - IntoPicture); // it is his face that one wants to see
        for (var n = balls.Count - 1; n >= 0; n--)
        {
            if (balls[n] != null && balls[n].IsNew)
                continue;
            balls[n].Alive()?.Object.Destroy();
            balls.RemoveAt(n);
        }

        if (Since < nextAt || CharacterManager.playerCS.Alive() is not { isDie: false } hero)
            return;
        nextAt = Since + Period;
        var place = hero.Object.Position;
        Mind.LayMarks(Act);
        if (balls.Count < MostBalls)
            Mind.CallLater(() => Leave(place), Flight);
    }

    public override void Meet()
    {
        if (heap.Count == 0)
            return;
        Rolling.Dust(heap[^1].Position);
        heap[^1].Destroy();
        heap.RemoveAt(heap.Count - 1);
        Mind.PutUp(Middle + Vector3.UnitY * (heap.Count * storey));
        if (heap.Count == 0 && CharacterManager.IsSteered)
            BlowUp();
    }

    public override void End()
    {
        var isShotDown = heap.Count == 0;
        base.End();
        heap.ForEach(static barrels => barrels.Destroy());
        heap.Clear();
        balls.ForEach(static ball => ball.Alive()?.Object.Destroy());
        Mind.Move(isShotDown && CharacterManager.IsSteered ? Lands : Middle);
        if (!isShotDown)
            return;
        Rolling.Startle(Guest);
        if (!CharacterManager.IsSteered)
            return;
        Rolling.Dust(Lands);
        Say("BoomedHimself", WordsSeconds);
        Mind.Outwit("outwitted", DazedSeconds);
        Mind.AfterRest(() => Blacken(Colour.White));
    }

    private void Blacken(Colour tint)
    {
        foreach (var skin in Guest.GetSkins())
            skin.Alive()?.Tint = tint;
    }

    private void BlowUp()
    {
        blownUpAt = Time.Seconds;
        Guest.Object.LookAt(Guest.Object.Position - IntoPicture);
        Blacken(Soot);
        EffectPool.Instance.Show("Effect/Prefabs/monster/gw_042/die", Middle, 2);
        FightSounds.Say("big-one");
        ThirdCamera.instance.Alive()?.DoShake(5);
    }

    private void Leave(Vector3 place)
    {
        if (CharacterManager.Steered is not { isDie: false } hero || Between(hero.Object.Position, place) > Struck)
        {
            Put(place);
            return;
        }

        var right = Maths.RightOf(IntoPicture);
        var aside = Ground(hero.Object.Position + right * MathF.CopySign(Aside, Vector3.Dot(hero.Object.Position - Middle, right)), 1, place);
        var bounces = Show("cannonball", hero.Object.Position + Vector3.UnitY * ThirdCamera.HeightOf(hero.Object));
        Tossed.Begin(bounces, () => aside, BouncesHigh, BounceSeconds, lands: () =>
        {
            bounces.Destroy();
            if (balls.Exists(other => other.Alive() is { IsNew: true } && Between(other.Object.Position, aside) < Aside))
                Rolling.Dust(aside); // one run sends one back
            else
                Put(aside);
        });
    }

    private void Put(Vector3 place)
    {
        if (IsOver || Guest.isDie)
            return;
        ball.at = place;
        if (SceneBaseManager.instance.Alive()?.Put(ball) is not { } put)
            return;
        balls.Add(put);
    }
}
