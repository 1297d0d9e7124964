using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What the player has chosen from a tray does something of its own when they fight in its way: it is worn by whoever is steered, and auto gets nothing for it.
/// Which deed a piece has follows from what it gives.
/// </summary>
[PerAccount]
public sealed class GearDeeds(HeroTeamScene scene)
{
    private const float Calm = 1.5f, ReadSeconds = 6;

    /// <summary>Whoever has outgrown a piece by more levels has worn it for a while.</summary>
    private const int NewFor = 4;

    private static HashSet<long> explained = [];

    /// <summary>The first of these that a piece gives is what it is about, and the text that tells it.</summary>
    private static readonly (AttrType Kind, string Text)[] Kinds =
    [
        (AttrType.critical_rate, "GearChoiceCritical"), (AttrType.physical_sucking_rate, "GearChoiceDrain"), (AttrType.skill_hurt, "GearChoiceSkill"),
        (AttrType.dodge_rate, "GearChoiceDodge"), (AttrType.physical_rebound, "GearChoiceRebound"), (AttrType.movement_speedadd, "GearChoiceFast"),
        (AttrType.reduce_cd, "GearChoiceReady"), (AttrType.hp_regain, "GearChoiceMend"), (AttrType.speed_addition, "GearChoiceTempo"), (AttrType.hp, "GearChoiceHealth"),
    ];

    private const float Twice = 2, Triple = 3, HalfAgain = 1.5f;

    /// <summary>Skills that follow each other within so many seconds are one go.</summary>
    private const float InOneGo = 4;

    /// <summary>Whom a mark has struck so shortly before hasn't left it in time.</summary>
    private const float JustNow = 0.3f;

    private const float Drink = 0.08f, Sip = 0.3f, Low = 0.3f, Afloat = 0.35f, Sooner = 1;
    private const int Patience = 5, GreatSkill = 4;
    private const float Around = 2.2f;

    /// <summary>Each piece shows itself so many times in a fight; then one knows.</summary>
    private const int Shown = 3;

    private readonly Dictionary<CharacterState, Dictionary<AttrType, ItemData>> worn = [];
    private readonly Dictionary<AttrType, int> told = [];
    private CharacterState? looked;
    private bool wasMarked, greatWaits, isOffGround, hasExplained;
    private float leftAt = float.MaxValue, castAt, silentSince;
    private int struck, lastSite, siteBefore;

    /// <summary>Only what lay on a tray fits everybody.</summary>
    public static bool IsChosen(ItemNodeState piece) => piece.profession_limit is [0];

    /// <summary>What a piece is about.</summary>
    public static AttrType KindOf(ItemNodeState piece) => Find(piece).Kind;

    /// <summary>What it does, in a short sentence.</summary>
    public static string Describe(ItemNodeState piece) => TI18N.GetLang(Find(piece).Text);

    private static (AttrType Kind, string Text) Find(ItemNodeState piece) => Kinds.First(one => piece.propertylist?.ElementAtOrDefault((int)one.Kind) > 0);

    /// <summary>How much harder this blow of the player's is.</summary>
    public float WorthOf(CharacterState? attacker, SkillNode blow)
    {
        if (CharacterManager.Steered is not { } hero || hero != attacker)
            return 1;
        var worth = 1f;
        if (isOffGround && Does(hero, AttrType.dodge_rate))
            worth *= Triple;
        if (blow.IsLastOfRow && Does(hero, AttrType.critical_rate))
            worth *= Twice;
        if (blow.site > 0 && IsSecond(blow.site) && Does(hero, AttrType.skill_hurt))
            worth *= HalfAgain;
        return worth;
    }

    /// <summary>A blow of somebody's has met a foe.</summary>
    public void OnBlow(CharacterState foe, CharacterState? attacker)
    {
        if (CharacterManager.Steered is not { } hero || hero != attacker || foe.LastBlow is not { } blow)
            return;
        isOffGround = false;
        if (blow.site > 0 && IsSecond(blow.site))
            Tell(hero, AttrType.skill_hurt);
        else if (blow.IsLastOfRow)
            Tell(hero, AttrType.critical_rate);
    }

    /// <summary>One skill of the player's has met several.</summary>
    public void OnCrowd(CharacterState hero)
    {
        if (Tell(hero, AttrType.physical_sucking_rate))
            Heal(hero, Drink);
    }

    /// <summary>Somebody has fallen.</summary>
    public void OnFall(CharacterState foe)
    {
        if (CharacterManager.Steered is not { } hero || foe.LastAttackBy != hero || !Tell(hero, AttrType.speed_addition))
            return;
        for (var site = 1; site <= GreatSkill; site++)
            FightTouch._instance.Alive()?.GetSkillBtn(site).Alive()?.ResetCD(Sooner);
    }

    /// <summary>The player's hero was struck.</summary>
    public void OnStruck(CharacterState hero)
    {
        if (hero != CharacterManager.Steered)
            return;
        if (hero.hpPercent < Low && told.GetValueOrDefault(AttrType.hp_regain) == 0 && Tell(hero, AttrType.hp_regain))
            Heal(hero, Sip);
        if (++struck < Patience || !Does(hero, AttrType.physical_rebound))
            return;
        struck = 0;
        var near = scene.enemy.Where(foe => foe != null && !foe.isDie && !BattleUtil.IsBoss(foe.CharData) && BattleUtil.ReachPos(foe.Object.Position, hero.Object.Position, Around)).ToArray();
        if (near.Length == 0)
            return;
        Tell(hero, AttrType.physical_rebound);
        foreach (var foe in near)
            foe.AddStatesOf(Rolling.Bowled, hero);
    }

    /// <summary>Whoever can save the hero does so now.</summary>
    public void OnLast(CharacterState hero)
    {
        if (hero == CharacterManager.Steered && told.GetValueOrDefault(AttrType.hp) == 0 && Tell(hero, AttrType.hp))
            hero.currentHp = (int)(hero.maxHp * Afloat);
    }

    /// <summary>Sees the hero leave marked ground, and use skills.</summary>
    public void Look()
    {
        if (CharacterManager.Steered is not { } hero || FightTouch._instance.Alive() is not { } controls)
            return;
        Explain(hero);
        var isMarked = EffectBossWarn.IsMarkedFor(hero, hero.Object.Position);
        var isWaiting = controls.GetSkillBtn(GreatSkill).Alive() is { isCD: true };
        if (looked != hero)
            (looked, wasMarked, greatWaits, leftAt) = (hero, isMarked, isWaiting, float.MaxValue);
        if (wasMarked && !isMarked)
            leftAt = Time.Seconds;
        if (isWaiting && !greatWaits && Tell(hero, AttrType.reduce_cd))
        {
            for (var site = 1; site < GreatSkill; site++)
                controls.GetSkillBtn(site).Alive()?.ResetCD(0);
        }

        (wasMarked, greatWaits) = (isMarked, isWaiting);
        if (Time.Seconds < leftAt + JustNow)
            return;
        if (hero.MarkedAt < leftAt - JustNow)
            GetOff(hero);
        leftAt = float.MaxValue;
    }

    /// <summary>As soon as nobody else has something to say in the thick of it: one piece in each fight, or nobody reads any.</summary>
    private void Explain(CharacterState hero)
    {
        if (hasExplained || !FightTouch.IsInTheThick || GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } || !FightWords.IsFree || !StoryRules.ExplainsGear)
            silentSince = Time.Seconds;
        else if (Time.Seconds > silentSince + Calm && WornBy(hero).Values.FirstOrDefault(piece => hero.CharData!.lvl <= piece.Node.props_lv + NewFor && !explained.Contains(piece.Id)) is { } piece)
        {
            explained.Add(piece.Id);
            hasExplained = true;
            FightWords.Hint($"[F0C878]{piece.Name}:[-] {Describe(piece.Node)}", ReadSeconds);
        }
    }

    private void GetOff(CharacterState hero)
    {
        isOffGround = Tell(hero, AttrType.dodge_rate);
        if (Tell(hero, AttrType.movement_speedadd))
            hero.AddStatesOf(HeroTeamScene.Rush, hero);
    }

    /// <summary>Another skill has struck just before.</summary>
    private bool IsSecond(int site)
    {
        if (site != lastSite || Time.Seconds > castAt + InOneGo)
            (siteBefore, lastSite, castAt) = (Time.Seconds <= castAt + InOneGo ? lastSite : 0, site, Time.Seconds);
        return siteBefore > 0 && siteBefore != site;
    }

    private static void Heal(CharacterState hero, float share) => hero.Hp(-(int)(hero.maxHp * share), HUDType.Cure, true, hero, false);

    private bool Does(CharacterState hero, AttrType kind) => WornBy(hero).ContainsKey(kind);

    private Dictionary<AttrType, ItemData> WornBy(CharacterState hero)
    {
        if (!worn.TryGetValue(hero, out var kinds))
        {
            worn[hero] = kinds = [];
            foreach (var place in (hero.CharData as HeroData)?.equipSite.Values.Where(static place => place.EquipId > 0) ?? [])
            {
                var piece = new ItemData(place.EquipId);
                if (IsChosen(piece.Node))
                    kinds[KindOf(piece.Node)] = piece;
            }
        }

        return kinds;
    }

    /// <summary>The piece shows that it was its doing: a picture beside the hero's bar, which needs no reading. False when the hero has none of that kind.</summary>
    private bool Tell(CharacterState hero, AttrType kind)
    {
        if (!WornBy(hero).TryGetValue(kind, out var piece))
            return false;
        told[kind] = told.GetValueOrDefault(kind) + 1;
        if (told[kind] > Shown)
            return true;
        FightSounds.Tell("rush", hero);
        HUDAndHPBarManager.instance.Alive()?.ShowDeed(hero, piece.Node);
        return true;
    }
}
