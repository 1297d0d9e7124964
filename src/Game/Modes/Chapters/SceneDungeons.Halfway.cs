using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Where the way to the guest is long and nobody else is on it, whoever steers meets him half-way: he has a word for them, and runs ahead.
public partial class SceneDungeons
{
    private const float LongWay = 15, Halfway = 0.5f;

    /// <summary>Levels with a word for it have such a way.</summary>
    private const string Words = "Halfway_";

    private void MeetHalfway(CharacterState hero)
    {
        var path = new NavigationPath();
        if (LanguageMgr.Find(Words + GameLibrary.dungeonId) is null || Tables.Row<MonsterAttrNode>(spwanList[^1].spawnQueue) is not { icon_name: { Length: > 0 } looks } guest
            || !Navigation.FindPath(hero.Object.Position, spwanList[^1].Object.Position, Navigation.WalkMask, path))
            return;
        var left = path.Corners.Zip(path.Corners.Skip(1), Vector3.Distance).Sum() * Halfway;
        if (left < LongWay * Halfway)
            return;
        foreach (var (from, to) in path.Corners.Zip(path.Corners.Skip(1)))
        {
            var length = Vector3.Distance(from, to);
            if (left > length)
            {
                left -= length;
                continue;
            }

            var made = new SceneObject("Guest", Object) { Position = Vector3.Lerp(from, to, left / length), Tag = CrowdAct.GuestInCrowd, LocalScale = new Vector3(guest.model_size) }.LookLike(looks);
            made.LookAt(hero.Object.Position with { Y = made.Position.Y });
            RunsAhead.Await(made, TI18N.GetLang(Words + GameLibrary.dungeonId));
            return;
        }
    }
}
