using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Who of the team walks where.
public partial class SceneBaseManager
{
    private const float Aside = 0.6f, BehindAngle = 120;

    /// <summary>The two places behind a hero where companions walk, left and right.</summary>
    public static (Vector3 Left, Vector3 Right) GetAuxiliaryHeroPos(CharacterState? mainPlayer)
    {
        if (mainPlayer == null)
            return default;
        var hero = mainPlayer.Object;
        return (Beside(-BehindAngle), Beside(BehindAngle));

        Vector3 Beside(float turn) =>
            hero.Position + Vector3.Transform(Vector3.UnitZ * Aside, Maths.Turn(hero.Angles + new Vector3(0, turn, 0)));
    }

    /// <summary>Whether two heroes stand at these places of the team.</summary>
    public static bool JudgeAuxiliaryHeroIndex(int myIndex, int otherIndex, long myheroId, long otherheroId, List<CharacterState> mCurHero)
    {
        return IndexOf(myheroId) == myIndex && IndexOf(otherheroId) == otherIndex;

        int IndexOf(long id) => Math.Max(0, mCurHero.FindIndex(hero => hero.heroId == id));
    }
}
