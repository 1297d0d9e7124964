using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How one unit stands to another. The numbers can be joined.</summary>
public enum ALLY_TYPE { AT_FRIEND = 1, AT_ENEMY = 2, AT_NEUTRAL = 4 }

/// <summary>Tells friend from enemy.</summary>
public static class CampReferenceTester
{
    /// <summary>Both fight on the same side. Whoever isn't there or has no side is nobody's ally.</summary>
    public static bool IsAlly(CharacterState? pLc, CharacterState? pRc) =>
        pLc.Alive()?.CharData is HeroData or MonsterData && pRc.Alive()?.CharData is HeroData or MonsterData
        && pLc!.CharData!.groupIndex == pRc!.CharData!.groupIndex;

    public static ALLY_TYPE CampReferenceTest(CharacterState? pLc, CharacterState? pRc) =>
        IsAlly(pLc, pRc) ? ALLY_TYPE.AT_FRIEND : ALLY_TYPE.AT_ENEMY;
}
