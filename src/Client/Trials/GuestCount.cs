using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// How long whoever waits at a level's end stands, what that costs the steered hero, how much health he has whenever he marks the
/// ground, and whose blows end it.
/// </summary>
internal sealed class GuestCount
{
    private readonly HashSet<CharacterState> met = [];
    private float begun, last;
    private long all, own;
    private readonly List<int> marks = [];
    private bool isMarked;
    private float before, after;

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

        after = CharacterManager.playerCS.Alive()?.hpPercent ?? 0;
        before = begun == 0 ? after : before;
        var isShown = met.Count > 0 && EffectBossWarn.Shown.Any(static mark => mark.IsOfBoss);
        if (isShown && !isMarked && met.FirstOrDefault(static guest => guest != null && !guest.isDie) is { } marking)
            marks.Add((int)(100 * marking.hpPercent));
        isMarked = isShown;
    }

    public override string ToString() =>
        $"guest {last - begun:0} s, health {100 * before:0} to {100 * after:0}%, marks {string.Join(' ', marks)}, own {100 * own / Math.Max(1, all)}%";
}
