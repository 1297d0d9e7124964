using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Battles with rules of their own: the first night, and carts that have to arrive.</summary>
public sealed class RunTests : IDisposable
{
    private const int FirstNight = 10000, HourCart = 307, CoalCart = 613;

    private readonly Host host = TestGame.Start(new PhysicsRoom(), new NavigationRoom(), new AnimationRoom());

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(FirstNight, "yx_010 10")]
    [InlineData(HourCart, "yx_010 16, yx_007 16, yx_030 16")]
    [InlineData(CoalCart, "yx_010 38, yx_007 38, yx_030 38")]
    public void Heroes_who_keep_up_win(int number, string heroes)
    {
        using var level = new LevelTrial(host, number, heroes);
        Assert.True(level.ToTheEnd());
        Assert.True(level.Scene.isWin, string.Join('\n', level.Story));
    }

    [Fact]
    public void Without_its_cart_an_escort_is_lost()
    {
        using var level = new LevelTrial(host, HourCart, "yx_010 16");
        host.Run(1);
        ((NewSceneEscort)level.Scene).cartCs!.HandleDieLogic(null, false);
        host.Run(3);
        Assert.True(level.Scene is { isDungeonsEnd: true, isWin: false });
    }
}
