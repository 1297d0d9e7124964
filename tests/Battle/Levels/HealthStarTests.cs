using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>A star asks that whoever is escorted arrives in good health: how they stand as they arrive counts, for then they can rest.</summary>
public sealed class HealthStarTests
{
    private const int Second = 1;

    [Theory]
    [InlineData(0.6f, 1)]
    [InlineData(0.1f, 0)]
    [InlineData(0, 0)]
    public void Health_at_the_goal_decides(float left, int star)
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 113, "yx_010, yx_007, yx_030");
        Assert.True(host.RunUntil(() => trial.Scene.escortNPC != null, 5));
        var ward = trial.Scene.escortNPC!;
        if (left > 0)
            ward.SetCurrentHp((int)MathF.Ceiling(left * ward.maxHp));
        else
            ward.DropHp(ward.maxHp * 10);

        trial.Scene.isFinish = true;
        if (left > 0)
            ward.SetCurrentHp(ward.maxHp);
        trial.Scene.CommentsStar();

        Assert.Equal(star, trial.Scene.star[Second]);
    }
}
