using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Play.Tests;

/// <summary>Out of the town by its gate, onto the Salt Heath, and home; game and server run as they ship.</summary>
public sealed class FieldTests : Journey
{
    private static readonly Vector3 Gate = new(29.8f, 0, 59.6f), FirstCrabs = new(19, 0, 13);

    protected override EngineRoom[] MoreRooms => [new PhysicsRoom(), new NavigationRoom(), new AnimationRoom()];

    private static SceneField Field => (SceneField)SceneBaseManager.instance!;

    private static CharacterState Hero => CharacterManager.playerCS!;

    [Fact]
    public void A_walk_over_the_heath_with_a_fight_on_the_way()
    {
        Begin();
        Play(Newcomer);
        GoOut();
        var gold = playerData.GetInstance().baginfo.gold;

        // Nobody is won by standing about: they come, and hurt.
        WalkTo(FirstCrabs);
        Assert.True(Host.RunUntil(() => Hero.currentHp < Hero.maxHp, 20));
        var crab = Field.enemy.MinBy(foe => Vector3.Distance(foe.Object.Position, Hero.Object.Position))!;
        Assert.Equal(574, crab.maxHp);
        Hands.Press(Key.Space);
        Assert.True(Host.RunUntil(() => crab.isDie, 60));
        Hands.Release(Key.Space);
        Assert.True(Host.RunUntil(() => playerData.GetInstance().baginfo.gold == gold + 20, 5));

        // Whoever has fallen gets up at the camp.
        Assert.True(Host.RunUntil(() => Hero.isDie, 120));
        Host.Run(6);
        UIDeadToReborn.GetInstance()!.OnSafeReborn();
        Assert.True(Host.RunUntil(() => !Hero.isDie && Hero.currentHp == Hero.maxHp, 5));
        Assert.InRange(Vector3.Distance(Hero.Object.Position, new Vector3(14, 0, 11)), 0, 1);

        WalkTo(new Vector3(8.6f, 0, 6));
        Assert.True(Host.RunUntil(() => GameLibrary.IsMajorScene() && UI_Setting.GetInstance() != null, 40));
    }

    private void GoOut()
    {
        Host.Run(1);
        WalkTo(Gate);
        Assert.True(Host.RunUntil(() => World.Current.SceneName == "LGhuangyuan" && CharacterManager.PlayerAlive, 40));
        Host.Run(1);
        Assert.InRange(Vector3.Distance(Hero.Object.Position, new Vector3(12, 0, 9)), 0, 1);
    }

    /// <summary>Steers by directions, as a player does.</summary>
    private void WalkTo(Vector3 place)
    {
        var scene = World.Current.SceneName;
        var path = new NavigationPath();
        Assert.True(Host.RunUntil(() =>
        {
            if (World.Current.SceneName != scene || !CharacterManager.PlayerAlive || Hero.Object.Position is var here && BattleUtil.V3ToV2Dis(here, place) < 0.4f)
                return true;
            Hero.pm!.nav.FindPath(place, path);
            Hero.pm.Move((path.Corners.Count > 1 ? path.Corners[1] : place) - here, false);
            return false;
        }, 90));
    }
}
