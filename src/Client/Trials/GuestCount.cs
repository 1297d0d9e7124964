using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>How long whoever waits at a level's end stands, how often they mark the ground, and whose blows end it.</summary>
internal sealed class GuestCount
{
    private readonly HashSet<CharacterState> met = [];
    private float begun, last;
    private long all, own;
    private int rows;
    private bool isMarked;

    public void Look(SceneBaseManager scene)
    {
        foreach (var guest in scene.enemy)
        {
            if (guest == null || !BattleUtil.IsBoss(guest.CharData) || !met.Add(guest))
                continue;
            var left = guest.currentHp;
            guest.OnDamageBy += (_, attacker) =>
            {
                var lost = Math.Max(0, left - guest.currentHp);
                (left, last) = (guest.currentHp, Time.Seconds);
                begun = begun == 0 ? last : begun;
                all += lost;
                own += (attacker.Alive()?.Master.Alive() ?? attacker.Alive())?.IsMainHero == true ? lost : 0;
            };
        }

        var isShown = met.Count > 0 && EffectBossWarn.Shown.Any(static mark => mark.IsOfBoss);
        rows += isShown && !isMarked ? 1 : 0;
        isMarked = isShown;
    }

    public override string ToString() => $"guest {last - begun:0} s, marks {rows}, own {100 * own / Math.Max(1, all)}%";
}
