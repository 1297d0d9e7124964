/*
 * Takes the duel court and its buildings out of the resources and checks that their parts are
 * wired and placed as the duel expects. Each test works on a copy inside a host that starts with
 * the test object and ends in Dispose. xUnit makes a new object for each case, so each gets its
 * own host.
 */
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Content.Tests;

/// <summary>What stands on the courts where heroes meet heroes, as their managers ask for it.</summary>
public sealed class CourtTests : IDisposable
{
    private readonly Host host = TestGame.Start();

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_duel_finds_its_towers_gates_homes_and_places()
    {
        var court = Resources.Load<SceneObject>("Scenes/PVP_xue")!.Copy().Find("SceneCtrl")!;
        var duel = court.GetComponent<SceneMoba1>()!;

        Assert.True(duel.TowerBlue!.Object.Position.X < duel.TowerRed!.Object.Position.X);
        // With the line above, this fixes the order along X: blue camp, blue tower, red tower.
        Assert.True(duel.CampBlue!.Object.Position.X < duel.TowerBlue.Object.Position.X);
        Assert.Equal(duel.HomeBlue!.Position, duel.matesPos[0].Position);
        Assert.Equal(duel.HomeRed!.Position, duel.enemyBornPos!.Position);
        Assert.True(duel.HomeBlue.GetComponent<SphereCollider>()!.IsTrigger);
        Assert.NotNull(court.Find("Map")!.GetComponent<SphereCollider>());
    }

    [Theory]
    [InlineData("Tower_Blue")]
    [InlineData("Tower_Red")]
    [InlineData("Camp_Blue")]
    [InlineData("Camp_Red")]
    public void A_building_stands_in_the_way_until_its_ruin_shows(string name)
    {
        var building = Resources.Load<SceneObject>("Prefab/Character/Monster/" + name)!.Copy();
        Assert.True(building.Find("NormalState")!.Active);
        Assert.False(building.Find("DeathEffect")!.Active);
        Assert.NotNull(building.Find("DeathEffect")!.GetComponent<EffectPlayer>()!.Effect);
        Assert.NotNull(building.Find("NormalState")!.GetComponent<ModelRenderer>()!.Model);
        Assert.NotNull(building.GetComponent<NavigationObstacle>());
        // Checks both ways: a tower must have AddHp, and a camp must not.
        Assert.Equal(name.StartsWith("Tower", StringComparison.Ordinal), building.Find("AddHp") != null);
    }
}
