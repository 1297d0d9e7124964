using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Officer Gull takes a skill before he comes, button and all, and presses it: it comes down where the player's hero stands. Whoever strikes him as he lies there has it back, ready.</summary>
internal sealed class InspectsOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    private const float High = 0.5f, Shows = 1.5f;

    private bool hasIt;

    protected override void Come(CharacterState hero, BossActNode exchange)
    {
        hasIt = hasIt || FightTouch._instance.Alive()?.Take(() => Guest.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(Guest.Object) * High)) == true;
        base.Come(hero, exchange);
        var own = "Effect/Prefabs/Heros/" + hero.GetMobaName() + "/skill" + FightTouch._instance.Alive()?.TakenSkill;
        foreach (var bolt in exchange.marks.Where(static mark => mark.Comes == 0))
        {
            AsItShows(bolt, seconds =>
            {
                var place = hero.Object.Position;
                Pose("attack", isQuick: true);
                Mind.CallLater(() => EffectPool.Instance.Show(own, place, Shows), seconds);
            });
        }
    }

    protected override void GiveWay(CharacterState hero)
    {
        GiveBack();
        base.GiveWay(hero);
    }

    public override void End()
    {
        GiveBack();
        base.End();
    }

    private void GiveBack()
    {
        if (hasIt)
            FightTouch._instance.Alive()?.GiveBack();
        hasIt = false;
    }
}
