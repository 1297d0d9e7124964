using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// How long whoever waits at a level's end stands, what that costs the steered hero, and at which blows, how much health he has whenever he marks the
/// ground, whose blows end it, and what he does for how many seconds.
/// </summary>
internal sealed class GuestCount
{
    /// <summary>A blow that takes less of all health isn't told.</summary>
    private const float Felt = 0.05f;

    private const float InIt = 5, LongInIt = 15;

    private readonly HashSet<CharacterState> met = [];
    private readonly List<int> marks = [];
    private readonly List<string> blows = [];
    private readonly List<(string What, float Seconds)> deeds = [];
    private CharacterState? hero;

    /// <summary>So long he has been fought by now, from the end of his entrance on.</summary>
    public float Stood { get; private set; }

    /// <summary>His own game is in full swing, and half-way through.</summary>
    public bool IsAmid => Stood > LongInIt || Stood > InIt && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { hpPercent: < 0.6f };
    private float begun, last, before, after;
    private long all, own;
    private bool isMarked;

    public void Look(SceneBaseManager scene)
    {
        if (!GameLibrary.isBossChuChang && met.Any(static guest => guest != null && !guest.isDie))
            Stood += Time.Delta;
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

        var health = CharacterManager.playerCS.Alive()?.hpPercent ?? 0;
        if (begun > 0 && CharacterManager.playerCS == hero && health < after - Felt)
            blows.Add($"{100 * (after - health):0}");
        else if (begun > 0 && CharacterManager.playerCS != hero)
            blows.Add("other");
        (hero, after) = (CharacterManager.playerCS.Alive(), health);
        before = begun == 0 ? after : before;
        var isShown = met.Count > 0 && EffectBossWarn.Shown.Any(static mark => mark.IsOfBoss);
        if (isShown && !isMarked && met.FirstOrDefault(static guest => guest != null && !guest.isDie) is { } marking)
            marks.Add((int)(100 * marking.hpPercent));
        isMarked = isShown;
        if (begun > 0 && met.FirstOrDefault(static guest => guest != null && !guest.isDie)?.GetComponent<Boss_AI>() is { } mind)
            Note(mind.IsAway || mind.Does == "rest" ? mind.Does : isShown ? "marks" : "fights");
    }

    private void Note(string what)
    {
        if (deeds is not [.., var now] || now.What != what)
            deeds.Add((what, Time.Delta));
        else
            deeds[^1] = now with { Seconds = now.Seconds + Time.Delta };
    }

    /// <summary>What his own game has cost him, in pieces; the rest went to blows.</summary>
    public string Pieces => string.Join(' ', met.Select(static guest => guest.Alive()?.GetComponent<Boss_AI>().Alive()?.Health.LostByGame ?? []).MaxBy(static pieces => pieces.Sum()) is { } lost
        ? lost.Where(static piece => piece > 0).Select(static piece => $"{100 * piece:0}").Prepend($"game {100 * lost.Sum():0}% in") : []);

    public override string ToString() =>
        $"guest {last - begun:0} s, health {100 * before:0} to {100 * after:0}%, blows {string.Join(' ', blows)}, marks {string.Join(' ', marks)}, own {100 * own / Math.Max(1, all)}%, {string.Join(", ", deeds.Where(static deed => deed.Seconds > 0.3f).Select(static deed => $"{deed.What} {deed.Seconds:0.0}"))}";
}
