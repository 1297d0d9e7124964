using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Where the way to the guest is long and nobody else is on it, whoever steers meets him half-way: he has a word for them, and runs ahead.
public partial class SceneDungeons
{
    private const float LongWay = 15, Halfway = 0.6f;

    /// <summary>Levels with a word for it have such a way.</summary>
    private const string Words = "Halfway_";

    /// <summary>The gull has helped himself to the luggage.</summary>
    private const int Customs = 107;

    private RunsAhead? halfway;

    private void MeetHalfway(CharacterState hero)
    {
        if (LanguageMgr.Find(Words + GameLibrary.dungeonId) is null || CharacterManager.GetOrCreate().autos is not { Length: > 1 } way
            || Tables.Row<MonsterAttrNode>(spwanList[^1].spawnQueue) is not { icon_name: { Length: > 0 } looks } guest)
            return;
        var left = BattleUtil.V3ToV2Dis(hero.Object.Position, way[^1].Position) * Halfway;
        if (left < LongWay * Halfway)
            return;
        if (BackAlong(way, left) is not { } place)
            return;
        var made = new SceneObject("Guest", Object) { Position = place, Tag = CrowdAct.GuestInCrowd, LocalScale = new Vector3(guest.model_size) }.LookLike(looks);
        made.LookAt(hero.Object.Position with { Y = made.Position.Y });
        halfway = RunsAhead.Await(made, TI18N.GetLang(Words + GameLibrary.dungeonId), GameLibrary.dungeonId == Customs ? "suitcase" : null);
    }

    /// <summary>The place so far back from his hall, before which the gate may still be shut.</summary>
    private static Vector3? BackAlong(SceneObject[] way, float far)
    {
        for (var n = way.Length - 1; n > 0; n--)
        {
            var (from, to) = (way[n].Position, way[n - 1].Position);
            var length = Vector3.Distance(from, to);
            if (far <= length)
                return Navigation.Nearest(Vector3.Lerp(from, to, far / length), out var ground, 2) ? ground : to;
            far -= length;
        }

        return null;
    }
}
