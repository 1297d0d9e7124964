namespace Harbour.Game;

// What holds for all units.
public partial class GameLibrary
{
    /// <summary>How many plain blows follow each other.</summary>
    public static int GetAttackCount(CharacterState cs) => cs.CharData switch
    {
        HeroData hero => hero.node?.attackDegree ?? 0,
        MonsterData { attrNode: MonsterAttrNode row } => row.attack_count,
        _ => 0,
    };

    /// <summary>The town, where units stand at ease.</summary>
    public static bool CheckPlayIdel() => IsMajorScene();
}
