/*
 * Waits for its caster's blow and only then puts up a wall. Init subscribes HitAction to the
 * caster and schedules both the opening and the end; HitAction builds the two components on pos
 * and hits whoever is in the area. The collider stops bodies and the obstacle closes the ways, and
 * they are removed separately, the obstacle first.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A wall before its caster, as his blow arrives: nobody walks through it, and whoever stood there is hit.</summary>
public sealed class EffectGenerateObstacle : EffectTrackBase
{
    private const int Layer = 12;

    /// <summary>Ways open a little before the wall is gone.</summary>
    private const float OpensBefore = 0.3f;

    private float mExtendSize;
    private NavigationObstacle? navOb;
    private BoxCollider? body;

    public override void OnInit()
    {
        FindPosTrans(Object);
        // How far pos lies from the effect's origin; lengths measured from the origin need it
        // added.
        mExtendSize = Vector3.Distance(Object.Position, pos!.Position);
    }

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver || attackerCs == null)
            return;
        WaitFixedUpdate(destoryTime - OpensBefore, Open);
        WaitFixedUpdate(destoryTime, End);
        attackerCs.HitActionDelegate += HitAction;
    }

    public override void LogicUpdate()
    {
        // Only before the wall stands does a stopped caster end the effect; a finished wall stays
        // without him.
        if (body == null && IsCasterStopped)
            End();
    }

    public override void OnDestroyThis()
    {
        if (attackerCs != null)
            attackerCs.HitActionDelegate -= HitAction;
        Open();
        if (body != null)
            body.Destroy();
    }

    private void HitAction(long skillId)
    {
        var row = mCurSkillNode!;
        if (skillId != row.skill_id)
            return;
        // Unsubscribes at once, so a second blow of the same skill can't build a second wall.
        attackerCs!.HitActionDelegate -= HitAction;
        GenerateObstacle(row, attackerCs);
        // Half of the whole length: aoe_long 4 with mExtendSize 1 gives 3.
        Hit(GetTargetByCondition(Fits, (row.aoe_long + 2 * mExtendSize) / 2, row.aoe_wide, Object));
    }

    /// <summary>It ends at the edge of the ground, unless another such wall stands there.</summary>
    private void GenerateObstacle(SkillNode row, CharacterState caster)
    {
        // An angle of 360 gives a share of 1, the row's full length and width; smaller angles
        // shrink both.
        var share = row.angle / 360;
        var (length, width) = (share * row.aoe_long, share * row.aoe_wide);
        var end = Object.Position + Object.Forward * (length + mExtendSize);
        if (caster.pm is { } motion)
        {
            motion.nav.Enabled = true;
            if (!Physics.Line(Object.Position, end, out _, 1 << Layer) && motion.nav.Ray(end, out var edge))
                length = Vector3.Distance(edge.Position, pos!.Position);
        }

        // Moved forward by half its length, so the box begins at pos instead of being centred on
        // it.
        var (size, centre) = (new Vector3(width, width, length), new Vector3(0, 0, length / 2));
        // The layer that the line test above searches, so later walls find this one.
        pos!.Layer = Layer;
        body = pos.AddComponent<BoxCollider>();
        (body.Size, body.Centre) = (size, centre);
        navOb = pos.AddComponent<NavigationObstacle>();
        (navOb.Size, navOb.Centre) = (size, centre);
    }

    private void Open()
    {
        if (navOb != null)
            navOb.Destroy();
    }
}
