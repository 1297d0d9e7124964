namespace Harbour.Game;

// What a unit has done in a match between two bases, and how its side's successes have strengthened it.
public partial class CharacterData
{
    private const float OnePoint = 0.01f;

    private static readonly AttrType[] Strengthened =
        [AttrType.hp_addition, AttrType.attack_addition, AttrType.magic_addition, AttrType.armor_addition,
            AttrType.magic_resist_addition];

    /// <summary>Its place within its side.</summary>
    public int memberId;

    /// <summary>Whose hero it is said to be.</summary>
    public string fakeMobaPlayerName = "";

    /// <summary>In this match; in a row since it last fell; at one stroke.</summary>
    public int mobaKillCount, mobaSerialKillCount, mobaMultiKillCount;
    public int mobaAidCount, mobaDeathCount;

    /// <summary>Until it runs out, the next one counts as the same stroke.</summary>
    public CDTimer.CD? mobaMultiKillCD;

    private int morale;

    /// <summary>Each point is one more percent of health, attack and armour.</summary>
    public int mobaMorale
    {
        get => morale;
        set
        {
            Strengthen(value - morale);
            morale = value;
        }
    }

    /// <summary>It has come back with a clean record: its morale counts again.</summary>
    public void mobaMoraleReset() => Strengthen(morale);

    /// <summary>Forgets the match.</summary>
    public void ForgetMatch()
    {
        buffAttrs = new float[Formula.ATTR_COUNT];
        (morale, mobaKillCount, mobaSerialKillCount, mobaMultiKillCount, mobaAidCount, mobaDeathCount) = (0, 0, 0, 0, 0, 0);
    }

    private void Strengthen(int points)
    {
        foreach (var type in Strengthened)
            Formula.AddAttrWith(ref buffAttrs, type, points * OnePoint);
    }
}
