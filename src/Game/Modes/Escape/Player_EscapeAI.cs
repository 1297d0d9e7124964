using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// While something large is behind them the steered hero only runs on auto: along the way, past what one had better not step
/// into, and over what is worth it. Then the team fights as always.
/// </summary>
public partial class Player_EscapeAI : Player_ManyPeopleAI
{
    private const float Sight = 4.5f, Beside = 1.3f, Passed = 0.2f;

    private List<BuffPoint> finds = [];

    /// <summary>It may fight: nobody chases it any more.</summary>
    protected override SceneObject[] Way => isAttack ? [] : autoPoints ?? [];

    protected override void OnStart()
    {
        base.OnStart();
        finds = SceneBaseManager.instance.Alive()?.Object.GetComponentsBelow<BuffPoint>() ?? [];
    }

    protected override void OnFixedUpdate()
    {
        if (isAttack)
            base.OnFixedUpdate();
        else if (!thisCs.IsMainHero)
            PathFinding();
        else if (GameLibrary.CanControlSwitch(thisCs.pm))
            Run();
    }

    private void Run()
    {
        if (Way is not [.., var end])
            return;
        var here = Object.Position;
        var left = Vector3.Distance(here, end.Position);
        BuffPoint? next = null;
        foreach (var find in finds)
        {
            if (!IsAhead(find, Sight) || !find.IsWelcome || next != null && LeftFrom(find) < LeftFrom(next))
                continue;
            if (!finds.Exists(other => IsAhead(other, Sight + Beside) && !other.IsWelcome
                && Vector3.Distance(other.Object.Position, find.Object.Position) < Beside))
                next = find;
        }

        aiSkillHandler.WalkTo(next != null ? next.Object.Position : end.Position);

        bool IsAhead(BuffPoint find, float sight) => find != null && find.Object.ActiveInTree && LeftFrom(find) < left - Passed
            && Vector3.Distance(find.Object.Position, here) < sight;

        float LeftFrom(BuffPoint find) => Vector3.Distance(find.Object.Position, end.Position);
    }
}
