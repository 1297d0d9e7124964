using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>A star asks that everybody ends in good health: how they stand at the last blow counts, for then they rest, and the fallen get up.</summary>
public sealed class HealthStarTests
{
    private const int Third = 2;

    [Theory]
    [InlineData(0.6f, 1)]
    [InlineData(0.1f, 0)]
    [InlineData(0, 0)]
    public void The_last_blow_decides(float left, int star)
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 201, "yx_010, yx_007, yx_030");
        trial.Scene.RunTime();
        var friend = trial.Scene.players.Find(static hero => hero != CharacterManager.playerCS)!;
        if (left > 0)
            friend.SetCurrentHp((int)MathF.Ceiling(left * friend.maxHp));
        else
            friend.DropHp(friend.maxHp * 10);

        trial.Scene.isFinish = true;
        if (left > 0)
            friend.SetCurrentHp(friend.maxHp);
        trial.Scene.CommentsStar();

        Assert.Equal(star, trial.Scene.star[Third]);
    }
}
