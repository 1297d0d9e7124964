using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He shoots from the top of a heap of barrels, where nobody reaches him. His balls stay where they come down: whoever runs into one sends it back, and each
/// that meets him costs him a storey. Where nobody steers he comes down by himself.
/// </summary>
internal sealed class Climbs(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    private const int Storeys = 3, MostBalls = 3;
    private const float High = 0.75f, Low = 0.46f, Period = 2.6f, Flight = 1.8f, OnAuto = 9;

    private readonly List<SceneObject> heap = [];
    private readonly List<Plaything> balls = [];
    private readonly PlaythingNode ball = new() { deed = PlaythingDeed.Rolls, model = "cannonball", sends = "cannonball", high = 0.3f, wide = 0.7f };
    /// <summary>Whoever plays is to see his face up there.</summary>
    private readonly float storey = CharacterManager.IsSteered ? Low : High;
    private float nextAt = 0.8f;

    protected override float Longest => CharacterManager.IsSteered ? base.Longest : OnAuto;

    protected override bool IsDone => heap.Count == 0;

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
    }

    public override void End()
    {
        var isShotDown = IsDone;
        base.End();
        heap.ForEach(static barrels => barrels.Destroy());
        heap.Clear();
        balls.ForEach(static ball => ball.Alive()?.Object.Destroy());
        Mind.Move(Middle);
        if (isShotDown)
            Rolling.Startle(Guest);
    }

    private void Leave(Vector3 place)
    {
        if (IsOver || Guest.isDie)
            return;
        ball.at = place;
        if (SceneBaseManager.instance.Alive()?.Put(ball) is not { } put)
            return;
        balls.Add(put);
    }
}
