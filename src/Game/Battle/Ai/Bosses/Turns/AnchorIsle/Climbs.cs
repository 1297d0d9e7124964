using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>He shoots from the top of a heap of barrels, where nobody reaches him, and comes down by himself. Who steers meets <see cref="WantsHisWar"/>.</summary>
internal sealed class Climbs(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    private const int Storeys = 3;
    private const float Storey = 0.75f, First = 0.8f, Period = 2.6f, Seconds = 9;

    private float nextAt = First;

    protected override float Longest => Seconds;

    protected override bool IsDone => false;

    public override bool IsUp => true;

    public override void Begin()
    {
        base.Begin();
        Guest.Invincible = false;
        for (var n = 0; n < Storeys; n++)
            Mind.Left.Add(Show("powder_heap", Middle + Vector3.UnitY * (n * Storey)));
        Mind.PutUp(Middle + Vector3.UnitY * (Storeys * Storey));
    }

    public override void Play()
    {
        if (Since < nextAt || CharacterManager.playerCS.Alive() is not { isDie: false })
            return;
        nextAt = Since + Period;
        Mind.LayMarks(Act);
    }

    public override void End()
    {
        base.End();
        Mind.Move(Middle);
    }
}
