/*
 * Places one monster group of the current stage. Place looks the group up, turns its leader and
 * members into units one at a time, and hands the finished list to the stage, which makes the
 * group. For each entry, CreatMonster works out the data and the position, shows the arrival
 * effect, has the scene create the unit, then shapes it in SetUp and gives it a mind through
 * AddMonsterAI. An optional point overrides the positions and angles of the data, and also decides
 * whether a monster counts as fixed.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

/// <summary>Brings the monsters of a group onto the stage, and gives each the mind that suits the kind of battle.</summary>
public static class MonsterPlacing
{
    private const string Arrivals = "Effect/Prefabs/NPC/shuaxin/";
    private const int MapArea = 1;

    /// <param name="point">Where the group gathers, instead of the places that the stage's data gives it.</param>
    public static void Place(long groupId, StagePoint? point = null)
    {
        var stage = StageManager.Instance.CurStage!;
        // If several groups share the id, the last one counts; an unknown id places nothing.
        if (stage.GetMapData().monsterDatas.FindLast(g => g.id == groupId) is not { } group)
            return;
        var units = new List<CharacterState>();
        // The filter runs before the leader is put in front, so type 0 drops members only. The
        // leader may be null, which the loop skips.
        foreach (var entry in group.memberInfos.Where(static m => m.type != 0).Prepend(group.leaderInfo))
        {
            if (entry is not null && CreatMonster(entry, point) is { } unit)
                units.Add(unit);
        }

        // Reached even when no unit could be made, so the stage gets an empty list rather than no
        // call.
        stage.CreateMonsterGroup(group, units);
    }

    /// <summary>Adds the mind of a placed monster, unless it has one of that kind.</summary>
    /// <param name="isFixed">It stands where the data puts it: in gold battles such monsters hunt the cart.</param>
    public static void AddMonsterAI(SceneObject monster, MonsterData data, MonsterPlaceInfo entry, bool isFixed)
    {
        var mind = Minds.OfMonster(monster, data, SceneBaseManager.instance.Alive()?.sceneType ?? SceneType.NONE, isFixed);
        mind.DiaLogID = entry.dialogId;
        if (mind is EscoerMonster_AI hunter)
            hunter.IsElite = entry.isElite;
    }

    /// <summary>
    /// Gives null when the monster has no attribute row, no scene is alive or the scene makes no
    /// unit; the caller then leaves that entry out and goes on.
    /// </summary>
    private static CharacterState? CreatMonster(MonsterPlaceInfo entry, StagePoint? point)
    {
        var data = new MonsterData(entry.type, entry.level)
        {
            lvlRate = entry.level,
            groupIndex = (uint)entry.camp,
            MonsterGroupId = entry.group,
            monsterAreaId = MapArea,
        };
        if (data.attrNode is not MonsterAttrNode row)
        {
            Debug.LogError($"Not fond monster id {entry.id}");
            return null;
        }

        data.state = BattleUtil.IsBoss(data) ? Modestatus.Boss : Modestatus.Monster;
        if (SceneBaseManager.instance.Alive() is not { } scene)
            return null;
        var place = new SceneObject($"spawn monster _ {entry.id}") { Position = PlaceOf(entry, point) };
        ShowArrival(scene, row, place);
        // Only a boss that stands where the data puts it holds the cart, not one called to a
        // point.
        if (point is null && data.state == Modestatus.Boss)
            scene.HoldCart();
        if (scene.CreateBattleMonster(data, place, true) is not { } unit)
            return null;
        SetUp(unit, entry, row, point);
        AddMonsterAI(unit.Object, data, entry, isFixed: point is null);
        (unit.RecieveMagicDamage, unit.RecievePhysicDamage) = (scene.Kind.MagicHurts, scene.Kind.BlowsHurt);
        return unit;
    }

    /// <summary>A group that gathers at a point keeps its shape around its master.</summary>
    private static Vector3 PlaceOf(MonsterPlaceInfo entry, StagePoint? point)
    {
        if (point is null)
            return entry.pos.ToVector3();
        // The offset is added as it is, not turned by the point's angle: a point at (10, 0, 5) and
        // an offset of (2, 0, -1) give (12, 0, 4).
        return entry.isMaster ? point.GetPosition() : point.GetPosition() + entry.relativePos.ToVector3();
    }

    private static void SetUp(CharacterState unit, MonsterPlaceInfo entry, MonsterAttrNode row, StagePoint? point)
    {
        // The row's size wins over the entry's scale, and 1 stands in when neither is positive: a
        // model_size of 0 with a scale of 1.5 gives 1.5.
        var size = row.model_size > 0 ? row.model_size : entry.scale > 0 ? entry.scale : 1;
        unit.Object.LocalPosition = Vector3.Zero;
        unit.Object.LocalScale = new Vector3(size);
        unit.Object.LocalAngles = point?.GetEulerAngle() ?? new Vector3(0, entry.rot?.y ?? 0, 0);
        unit.EditorID = entry.id;
        unit.monsterInfo = entry;
        unit.Emerge();
        if (unit.pm is not { } motion)
            return;
        // Checked only once position and scale are set. A unit off the surface has its navigation
        // switched off and on again, and stays on the stage.
        if (!motion.nav.IsOnSurface)
        {
            Debug.LogWarning($"位置错误 已重置位置 : {row.id} {row.name}");
            motion.nav.Enabled = false;
            motion.nav.Enabled = true;
        }

        if (row.spawnAnimation != 0)
            motion.PlayInitAnimator();
    }

    private static void ShowArrival(SceneBaseManager scene, MonsterAttrNode row, SceneObject place)
    {
        if (string.IsNullOrEmpty(row.effect_sign))
            return;
        // A template that the scene holds under this name goes before the pooled effect.
        if (scene.enemyModel.TryGetValue(row.effect_sign, out var template))
            template.Copy(place);
        else
            Resource.CreateByPool(row.effect_sign, place, Vector3.Zero, Arrivals);
    }
}
