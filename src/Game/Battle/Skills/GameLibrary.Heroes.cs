using System.Globalization;
using System.Numerics;

namespace Harbour.Game;

// Rules that ask which hero or boss somebody is.
public partial class GameLibrary
{
    private const int HeroNumbers = 100;
    private const int EliteRow = 4, BossRow = 5;

    /// <summary>These have no second outfit.</summary>
    private static readonly MobaObjectID[] OneOutfit =
        [MobaObjectID.HeroShushi, MobaObjectID.HeroZhouSi, MobaObjectID.HeroSiwangxianzhi, MobaObjectID.HeroBoSaiDong];

    /// <summary>Model names are "yx_" and the hero's number, with the outfit's number behind it.</summary>
    public static MobaObjectID GetHeroMobaId(string name)
    {
        if (name.Length is not (6 or 8) || !name.StartsWith("yx_", StringComparison.Ordinal)
            || !int.TryParse(name.AsSpan(3, 3), NumberStyles.None, CultureInfo.InvariantCulture, out var number))
            return MobaObjectID.None;
        var hero = (MobaObjectID)(HeroNumbers + number);
        var isKnown = name[6..] switch
        {
            "" => Enum.IsDefined(hero),
            "01" => Enum.IsDefined(hero) && !OneOutfit.Contains(hero),
            "02" => hero == MobaObjectID.HeroJiansheng,
            _ => false,
        };
        return isKnown ? hero : MobaObjectID.None;
    }

    /// <summary>A hero who fights as a boss.</summary>
    public static bool CheckIsHeroBoss(CharacterState cs) => cs.state == Modestatus.Boss && cs.mCurMobalId != MobaObjectID.None;

    /// <summary>A boss who is no hero.</summary>
    public static bool CheckNotHeroBoss(CharacterState cs) =>
        cs.state == Modestatus.Boss && cs.mCurMobalId == MobaObjectID.None && cs.GetMobaName() != "gw_1006";

    /// <summary>Its row is a boss's, whatever it does in this battle.</summary>
    public static bool CheckNotHeroBoss_new(CharacterState cs) => cs.CharData?.attrNode?.types == BossRow;

    public static bool CheckIsEliteMonster(CharacterState cs) => cs.CharData?.attrNode?.types == EliteRow;

    public static bool CheckModelIsBoss006(CharacterState cs) => cs.GetMobaName() == "boss_006";

    /// <summary>The guardian casts the skill of this place.</summary>
    public static bool CheckShenlingSkillIndex(CharacterState? attacker, SkillNode skillNode, int site) =>
        attacker.IsStanding() && attacker.mCurMobalId == MobaObjectID.HeroShenling && skillNode.site == site;

    /// <summary>Heroes who still do something as they fall.</summary>
    public static bool CheckNeedDeadPassive(MobaObjectID hero) => hero == MobaObjectID.HeroYingmo;

    /// <summary>Heroes whose parts glow otherwise while they make their entrance.</summary>
    public static bool AddAppearedEffect(MobaObjectID hero) => hero is MobaObjectID.HeroBingnv or MobaObjectID.HeroChenmo
        or MobaObjectID.HeroXiaolu or MobaObjectID.HeroMeidusha or MobaObjectID.HeroShenling or MobaObjectID.HeroHuanci;

    /// <summary>The axe that lies in the world is near enough to be leapt to.</summary>
    public static bool CheckFuWang2SkillCanUse(CharacterState? cs, SkillNode? skillNode) =>
        cs.IsStanding() && cs.mEffectPos != null && skillNode is not null
        && Vector3.Distance(cs.Object.Position, cs.mEffectPos.Position) < skillNode.max_fly;

    /// <summary>Nettie's fourth skill goes off while her mark is out; everybody else casts when they can.</summary>
    public static bool CheckYingMoSkill4State(CharacterState cs, int site) =>
        cs.mCurMobalId != MobaObjectID.HeroYingmo || site != 4 || cs.mEffectPos == null;
}
