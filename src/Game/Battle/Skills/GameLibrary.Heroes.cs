using System.Globalization;

namespace Harbour.Game;

// Rules that ask which hero or boss somebody is.
public partial class GameLibrary
{
    private const int HeroNumbers = 100;

    /// <summary>Model names are "yx_" and the hero's number, with the outfit's number behind it.</summary>
    public static MobaObjectID GetHeroMobaId(string name)
    {
        if (name.Length is not (6 or 8) || !name.StartsWith("yx_0", StringComparison.Ordinal)
            || !int.TryParse(name.AsSpan(3, 3), NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            || name.Length == 8 && name[6..] is not ("01" or "02"))
            return MobaObjectID.None;
        var hero = (MobaObjectID)(HeroNumbers + number);
        return Enum.IsDefined(hero) ? hero : MobaObjectID.None;
    }

    /// <summary>A hero who fights as a boss.</summary>
    public static bool CheckIsHeroBoss(CharacterState cs) => cs.state == Modestatus.Boss && cs.mCurMobalId != MobaObjectID.None;

    /// <summary>A boss who is no hero.</summary>
    public static bool CheckNotHeroBoss(CharacterState cs) =>
        cs.state == Modestatus.Boss && cs.mCurMobalId == MobaObjectID.None && cs.GetMobaName() != "gw_1006";

    /// <summary>Nettie's fourth skill goes off while her mark is out; everybody else casts when they can.</summary>
    public static bool CheckYingMoSkill4State(CharacterState cs, int site) =>
        cs.mCurMobalId != MobaObjectID.HeroYingmo || site != 4 || cs.mEffectPos == null;
}
