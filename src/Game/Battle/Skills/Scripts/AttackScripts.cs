/*
 * Chooses the script that turns a unit's commands and movements into strikes and spells. Two
 * tables hold factories, one keyed by hero id and one by model name; Make asks just one of them
 * and falls back to a general script when the key is missing. The lambdas capture nothing, so the
 * tables can be shared by all units, and a script is built only when Make calls its factory.
 */
namespace Harbour.Game;

/// <summary>Who has which script.</summary>
public static class AttackScripts
{
    /// <summary>Heroes with habits of their own.</summary>
    private static readonly Dictionary<MobaObjectID, Func<CharacterState, AttackBase>> Heroes = new()
    {
        [MobaObjectID.HeroBingnv] = static cs => new BingnvAttack(cs),
        [MobaObjectID.HeroShangjinlieren] = static cs => new ShangjinlierenAttack(cs),
        [MobaObjectID.HeroJiansheng] = static cs => new JianshengAttack(cs),
        [MobaObjectID.HeroDifa] = static cs => new DifaAttack(cs),
        [MobaObjectID.HeroYinci] = static cs => new YinciAttack(cs),
        [MobaObjectID.HeroChenmo] = static cs => new ChenmoAttack(cs),
        [MobaObjectID.HeroMeidusha] = static cs => new MeidushaAttack(cs),
        [MobaObjectID.HeroBaihu] = static cs => new BaiHuAttack(cs),
        [MobaObjectID.HeroShenling] = static cs => new ShenlingAttack(cs),
        [MobaObjectID.HeroYingmo] = static cs => new YingmoAttack(cs),
        [MobaObjectID.HeroPaipaixiong] = static cs => new PaipaixiongAttack(cs),
        [MobaObjectID.HeroSiwangqishi] = static cs => new SiwangqishiAttack(cs),
        [MobaObjectID.HeroLanpang] = static cs => new LanpangAttack(cs),
        [MobaObjectID.HeroChaoxi] = static cs => new ChaoxiAttack(cs),
        [MobaObjectID.HeroXukong] = static cs => new XuKongAttack(cs),
        [MobaObjectID.HeroFengxingzhe] = static cs => new FengxingzheAttack(cs),
        [MobaObjectID.HeroShiwang] = static cs => new BuxiuhunnvAttack(cs),
        [MobaObjectID.HeroHuoqiang] = static cs => new HuoqiangAttack(cs),
        [MobaObjectID.HeroShengTangCiKe] = static cs => new ShengtangAttack(cs),
        [MobaObjectID.HeroJunTuan] = static cs => new JunTuanAttack(cs),
        [MobaObjectID.HeroFengHuang] = static cs => new FengHuangAttack(cs),
    };

    /// <summary>Monsters and bosses with habits of their own, by model.</summary>
    private static readonly Dictionary<string, Func<CharacterState, AttackBase>> Others = new()
    {
        ["gw_093"] = static cs => new Gw093MonsterAttack(cs),
        ["gw_047"] = static cs => new Gw047MonsterAttack(cs),
        ["gw_060"] = static cs => new PostscriptAttack(cs),
        ["gw_112"] = static cs => new PostscriptAttack(cs),
        ["boss_023"] = static cs => new Boss023Attack(cs),
        ["boss_038"] = static cs => new GW038MonsterAttack(cs),
        ["gw_295"] = static cs => new Boss295MonsterAttack(cs),
        ["boss_041"] = static cs => new Boss041Attack(cs),
        ["boss_010"] = static cs => new Boss010MonsterAttack(cs),
        ["boss_042"] = static cs => new Boss042MonsterAttack(cs),
    };

    /// <summary>
    /// Each call builds a new script bound to this unit, so fields of a script are not shared
    /// between units. The id and model are read only here: they must be set beforehand, and
    /// changing them later leaves the script as it was.
    /// </summary>
    public static AttackBase Make(CharacterState cs)
    {
        // Any id but None settles it, and the model is not looked at. HeroShengqi, for example,
        // has no entry and so gets HeroAttack.
        if (cs.mCurMobalId != MobaObjectID.None)
            return Heroes.TryGetValue(cs.mCurMobalId, out var hero) ? hero(cs) : new HeroAttack(cs);
        // The name must match exactly, case included: "boss_038" finds its script, "gw_038" gets
        // MonsterAttack. A null name would throw here.
        return Others.TryGetValue(cs.GetMobaName(), out var other) ? other(cs) : new MonsterAttack(cs);
    }
}
