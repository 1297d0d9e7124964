using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Where a unit's effects lie, and those that only show something.
public sealed partial class EffectEmission
{
    private const string Heroes = "Effect/Prefabs/Heros/", Light = "Effect/Prefabs/Heros_low/",
        Monsters = "Effect/Prefabs/monster/";
    private const string CommonHit = "Effect/Prefabs/Hit/Hit1";
    private const long StrongerBlows = 401003400;

    /// <summary>
    /// How large flashes are that matter less, and those of plain blows on the player's hero: one wants to see the hero, not the
    /// star.
    /// </summary>
    private const float OthersHit = 0.5f, OnHero = 0.6f;

    /// <summary>How large those of the player's plain blows are, and of the last in a row and of skills.</summary>
    private const float Plain = 0.7f, Hard = 1.25f;

    /// <summary>How large they are on a guest, where they lie beside his face, and of hard blows.</summary>
    private const float OnGuest = 1.1f, HardOnGuest = 1.35f;

    /// <summary>A blow meets a guest between so low and so high, as shares of his height, and so far from his middle, as a share of how far his trunk reaches.</summary>
    private const float LowOnGuest = 0.25f, HighOnGuest = 0.5f, OnTrunk = 0.9f;

    /// <summary>Of all whom one blow meets at once, the first has the large flash.</summary>
    private const float OneBlow = 0.05f;
    private float flashedAt = float.NegativeInfinity;

    /// <summary>Effects that aren't called like their movement.</summary>
    private static readonly Dictionary<(MobaObjectID Hero, string Key), string> OtherNames = new()
    {
        [(MobaObjectID.HeroFuwang, "skill2")] = "skill2_1",
        [(MobaObjectID.HeroFuwang, "skill202")] = "skill2_2",
        [(MobaObjectID.HeroShiwang, "skill102")] = "skill1_2",
        [(MobaObjectID.HeroSiwangqishi, "skill102")] = "skill1_2",
        [(MobaObjectID.HeroYingmo, "skill402")] = "skill4_2",
        [(MobaObjectID.HeroPaipaixiong, "skill3")] = "skill3_1",
        [(MobaObjectID.HeroPaipaixiong, "skill302")] = "skill3_2",
        [(MobaObjectID.HeroDifa, "skill202")] = "skill2_2",
        [(MobaObjectID.HeroShengTangCiKe, "skill2")] = "skill2_1",
        [(MobaObjectID.HeroZhouSi, "skill302")] = "skill3",
        [(MobaObjectID.HeroLuosa, "skill102")] = "skill1",
        [(MobaObjectID.HeroFengHuang, "skill2")] = "skill2_2",
    };

    /// <summary>The paws of one hero take turns; every sixth blow is the heavy one.</summary>
    private static readonly string[] Paws = ["skill4_2", "skill4_1", "skill4_2", "skill4_1", "skill4_2", "skill4_3"];

    private string fold = "", mEffectRoot = "";
    private int paw;

    /// <summary>
    /// The folder of the unit's own effects: heroes' by their outfit, others' behind the sign in the emitter's name.
    /// </summary>
    public string Fold
    {
        get
        {
            if (fold.Length > 0)
                return fold;
            if (cs.Alive()?.CharData is HeroData { heroSkin: { } skin })
                return fold = skin.iconName;
            return fold = Name.Split('&') is [_, var folder, ..] ? folder : "";
        }
    }

    /// <summary>The folder that a unit's folder lies in.</summary>
    public static string GetEffectRoot(CharacterState cs)
    {
        if (GameLibrary.CheckSceneType(SceneType.ACT_POWER) && cs.Name.Contains("yx_", StringComparison.Ordinal)
            && cs.CharData is { } data)
            data.state = Modestatus.NpcPlayer;
        return GameLibrary.CheckNotHeroBoss(cs) || cs.state is Modestatus.Monster or Modestatus.Tower || IsMonsterAsHero(cs)
            ? Monsters : CheckSceneLow(cs);
    }

    /// <summary>On courts a captain may lead the other side, as its hero.</summary>
    private static bool IsMonsterAsHero(CharacterState cs) => cs.GetMobaName().StartsWith("gw_", StringComparison.Ordinal);

    /// <summary>Where many fight, on weak devices and for heroes who are bosses there are lighter effects.</summary>
    public static string CheckSceneLow(CharacterState? cs)
    {
        var isCrowded = World.Current.SceneName is GameLibrary.PVP_Moba3v3 or GameLibrary.PVP_Zuidui or GameLibrary.Pata
            or GameLibrary.PVE_Expetion;
        return isCrowded || serverMgr.GetInstance().GetVideoNum() < 2 || cs != null && GameLibrary.CheckIsHeroBoss(cs) ? Light
            : Heroes;
    }

    /// <summary>The folder of its unit's effects.</summary>
    public string GetEffectResourceRoot()
    {
        if (mEffectRoot.Length == 0 && cs is { } unit)
            mEffectRoot = GetEffectRoot(unit) + Fold + "/";
        return mEffectRoot;
    }

    /// <summary>The name of a movement's effect.</summary>
    public string GetSkillName(string id, SkillNode? skillNode)
    {
        if (cs is not { } unit)
            return id;
        if (unit.mCurMobalId == MobaObjectID.HeroPaipaixiong && id == "skill4")
            return Paws[paw++ % Paws.Length];
        if (unit.mCurMobalId is MobaObjectID.HeroXiaohei or MobaObjectID.HeroChenmo && skillNode is { site: 0 })
            return HasStrongerBlows(unit) ? id + "_1" : id;
        return OtherNames.GetValueOrDefault((unit.mCurMobalId, id), id);
    }

    /// <summary>Shows on its unit that it was hit.</summary>
    public void PlayHitEffect(SkillNode effect, CharacterState targetCs, CharacterState attackerCs)
    {
        if (attackerCs == null || attackerCs.emission == null || !ShowsHit(effect, attackerCs))
            return;
        var isOnFoot = attackerCs.mCurMobalId == MobaObjectID.HeroShengqi && effect.site == 4;
        var place = isOnFoot ? targetCs.Object : targetCs.mHitPoint.Alive() ?? targetCs.Object;
        // who is helped isn't struck
        var showsOwn = targetCs.IsMainHero || attackerCs.IsMainHero || targetCs.groupIndex == attackerCs.groupIndex;
        var path = showsOwn && attackerCs.mCurSkillNode is { hit_type: not 0, hit_effect: { Length: > 0 } own }
            ? $"{GetEffectRoot(attackerCs)}{attackerCs.emission.Fold}/{own}"
            : CommonHit;
        var flash = BattleUtil.AddEffectTo(path, place, "", null, null);
        if (flash == null)
            return;
        flash.SetParent(place);
        SetLooksOfHit(flash, targetCs, attackerCs);
        var isPlain = effect is { site: 0, IsLastOfRow: false };
        if (flash.GetComponent<EffectPlayer>() is { } player)
            player.Size = !Matters(targetCs, attackerCs) || attackerCs.emission.HasJustFlashed() ? OthersHit
                : targetCs.IsMainHero && effect.site == 0 && attackerCs.groupIndex != targetCs.groupIndex ? OnHero
                : targetCs.IsWatched ? isPlain ? OnGuest : HardOnGuest : isPlain ? Plain : Hard;
        EffectPool.Instance.Despawn(flash, effect.hit_effect_destroy_time, true);
    }

    /// <summary>Its hard skills leave something on the ground: for a while one sees where they were.</summary>
    public void LeaveTrace(Vector3 place)
    {
        const float seconds = 2.2f;
        var path = $"{Heroes}{Fold}/trace";
        if (Resources.Exists(path) && EffectPool.Instance.Spawn(path, place, Quaternion.Identity, EffectManager.EffectNip)
            is { } left)
            EffectPool.Instance.Despawn(left, seconds, true);
    }

    /// <summary>The flash at the weapon. The second part of some skills has none.</summary>
    public void PlaySpellEffect(string id)
    {
        const float usual = 5, longest = 10;
        if (cs is { } unit && GetEffectResourceRoot() + id + "_shifa" is var path && Resources.Exists(path))
            Flash(path, id == "skill4" && unit.GetMobaName() == "boss_041" ? longest : usual);
    }

    public void PlaySpellEffectByUrl(string url) => Flash(url, 1);

    /// <summary>
    /// Some have an effect of their own for the moment in which they appear. Cameras of bosses' entrances see it, too.
    /// </summary>
    public void PlayInitEffect()
    {
        const float seconds = 2;
        var name = cs is { } unit && GameLibrary.CheckIsHeroBoss(unit) ? "Enter" : "Init";
        if (Resources.Exists(GetEffectResourceRoot() + name) && Leave(name, seconds) is { } entrance)
            entrance.Layer = Layers.Find("BossShow");
    }

    /// <summary>What the unit was casting ends with it. Some come apart instead of falling.</summary>
    public void PlayDieEffect()
    {
        const float pieces = 2, puff = 0.8f;
        if (et != null)
            EffectPool.Instance.Despawn(et.Object, true);
        if (eft != null)
            eft.HideSf();
        if (cs is not { } unit)
            return;
        if (unit.mCurMobalId == MobaObjectID.HeroShuiren)
        {
            Leave("die", pieces);
        }
        else if (unit.mCurMobalId == MobaObjectID.None && unit.GetMobaName() == "yx_035")
        {
            Leave("Die", puff);
            EffectPool.Instance.Despawn(unit.Object, puff, true);
        }
    }

    /// <summary>Marks whom one hero's fourth skill will reach.</summary>
    public SceneObject? ResYinciS4Effect(SceneObject? target)
    {
        var mark = BattleUtil.AddEffectTo(GetEffectResourceRoot() + "skill4_yujing", Object, "", null, null);
        if (mark == null)
            return null;
        mark.SetParent(EffectManager.EffectNip);
        if (target != null)
            (mark.Position, mark.Active) = (target.Position, true);
        return mark;
    }

    protected override void OnCreated() => eft = GetComponent<Effect_Quartz>();

    /// <summary>The model's next unit may fight elsewhere, in another outfit.</summary>
    protected override void OnReturnedToPool() => (fold, mEffectRoot, paw, _cs, et, et_record) = ("", "", 0, null, null, null);

    private static bool ShowsHit(SkillNode effect, CharacterState attacker) => attacker.state switch
    {
        Modestatus.Tower => false,
        Modestatus.Monster when effect.skill_type != SkillCastType.CastSkill => false,
        _ => effect.skill_type != SkillCastType.ThrowBoom && (attacker.mCurMobalId, effect.site) != (MobaObjectID.HeroFuwang, 2),
    };

    /// <summary>
    /// Among many, the flash to see is that over whom the player's hero aims at, or over the hero. Help is always seen.
    /// </summary>
    private static bool Matters(CharacterState target, CharacterState attacker) =>
        target.IsMainHero || target.groupIndex == attacker.groupIndex
        || attacker.IsMainHero && (attacker.attackTarget == null || attacker.attackTarget == target);

    private bool HasJustFlashed()
    {
        var has = Time.Seconds - flashedAt is >= 0 and < OneBlow;
        flashedAt = has ? flashedAt : Time.Seconds;
        return has;
    }

    /// <summary>On a guest the player's own blow flashes where it has met him.</summary>
    internal static void SetLooksOfHit(SceneObject flash, CharacterState target, CharacterState attacker) => SetLooksOfHit(flash, target.Object, attacker, attacker.IsMainHero && target.IsWatched);

    /// <param name="isGuest">It flashes where the weapon has met him, and not in his middle.</param>
    internal static void SetLooksOfHit(SceneObject flash, SceneObject target, CharacterState attacker, bool isGuest)
    {
        EffectBase.SetLooks(flash, attacker, target);
        if (isGuest && flash.GetComponent<EffectPlayer>() is { } player)
            player.Spot = SpotOn(target, attacker.Object);
        flash.Active = true;
    }

    /// <summary>The side of a guest on which somebody stands; if he hides them, the nearer one that is seen.</summary>
    private static Vector3 SpotOn(SceneObject guest, SceneObject striker)
    {
        var way = BattleUtil.Flat(ThirdCamera.FootOf(striker) - ThirdCamera.FootOf(guest));
        if (ThirdCamera.instance.Alive()?.IntoPicture is { } into)
            way -= into * Math.Max(0, Vector3.Dot(way, into));
        var tall = ThirdCamera.HeightOf(guest);
        if (guest.GetComponent<ModelRenderer>() is not { Model: { } model } || way.Length() < 0.01f)
            return Vector3.UnitY * (tall * HighOnGuest);
        return Vector3.Normalize(way) * (model.Girth * guest.LocalScale.X * OnTrunk) + Vector3.UnitY * Math.Clamp(ThirdCamera.HeightOf(striker), tall * LowOnGuest, tall * HighOnGuest);
    }

    private static bool HasStrongerBlows(CharacterState unit)
    {
        foreach (var buff in SkillBuffManager.GetInst().GetSkillBuffListByCs(unit))
        {
            if (buff.id == StrongerBlows && buff.attacker == unit)
                return true;
        }

        return false;
    }

    private void Flash(string path, float seconds)
    {
        if (eft != null && cs is { } unit)
            eft.Quartz(path, unit.Object, seconds);
    }

    /// <summary>An effect that stays where the unit was.</summary>
    private SceneObject? Leave(string name, float seconds)
    {
        var left = BattleUtil.AddEffectTo(GetEffectResourceRoot() + name, Object, "", null, null);
        if (left == null)
            return null;
        left.SetParent(EffectManager.EffectNip);
        left.Active = true;
        EffectPool.Instance.Despawn(left, seconds, true);
        return left;
    }
}
