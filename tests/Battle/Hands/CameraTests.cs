using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Shakes of the battle's camera.</summary>
public sealed class CameraTests : IDisposable
{
    private readonly Host host = TestGame.Start();
    private readonly ThirdCamera camera;

    public CameraTests()
    {
        var eye = new SceneObject("Eye");
        eye.AddComponent<Camera>();
        camera = eye.AddComponent<ThirdCamera>();
        camera._MainPlayer = new SceneObject("Hero");
        camera.Jump();
        host.Run(0.5f);
    }

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(0, 0)]
    [InlineData(3, 0.22f)]
    [InlineData(8, 0.26f)]
    [InlineData(9, 0)]
    public void A_shake_lasts_as_its_kind_says_and_ends_where_it_began(int kind, float seconds)
    {
        var rest = (camera.Object.Position, camera.Object.Rotation);
        camera.DoShake(kind);
        Assert.Equal(rest, (camera.Object.Position, camera.Object.Rotation)); // never in the same frame
        var shaken = 0;
        for (var i = 0; i < 30; i++)
        {
            host.Frame();
            if (Vector3.Distance(rest.Position, camera.Object.Position) > 1e-4f)
                shaken++;
        }

        Assert.InRange(shaken / 30f, seconds - 0.07f, seconds + 0.07f);
        Assert.True(Vector3.Distance(rest.Position, camera.Object.Position) < 1e-4f);
    }
}
