using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Play.Tests;

/// <summary>A player who taps, drags and types wherever something takes it, faster than anybody reads.</summary>
public sealed class HasteTests : Journey
{
    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    [Fact]
    public void Who_touches_everything_at_once_breaks_nothing_and_finds_the_way_back()
    {
        Begin();
        Play(Newcomer);
        Server.Do(playerData.GetInstance().selfData.playerId, static turn => turn.Ledger.Give(
            [[114000100, 1_000_000], [114000200, 500], [114000300, 9000], [114000400, 50_000], [105010100, 8], [106001500, 40], [107002000, 1]]));
        Play("haste 500 1");
    }
}
