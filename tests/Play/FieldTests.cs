/*
 * Walks a hero through the town and the Salt Heath, steering by movement directions, and checks
 * what the scene, the server and the neighbours make of it. WalkTo is the common motor: it asks
 * for a path again at each poll and pushes the hero towards the next corner until he arrives, dies
 * or changes scene. GoOut uses it to pass the town's gate. Field and Hero look up the current
 * scene and character at each use, so they stay right across scene changes, but Field's cast holds
 * only on the heath. Tests that change the server's state or check that something lasts end the
 * session and begin another.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using Oremond;
using PB_Datas;

namespace Harbour.Play.Tests;

/// <summary>Neighbours in town; out by its gate, onto the Salt Heath, and home. Game and server run as they ship.</summary>
public sealed class FieldTests : Journey
{
    private static readonly Vector3 Gate = new(29.8f, 0, 59.6f), FirstCrabs = new(32, 0, 7);

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    private static SceneField Field => (SceneField)SceneBaseManager.instance!;

    private static CharacterState Hero => CharacterManager.playerCS!;

    [Fact]
    public void A_walk_over_the_heath_with_a_fight_on_the_way()
    {
        Begin();
        Play(Newcomer);
        GoOut();
        // The purse before the fight; the first fallen foe must bring exactly 20 on top of it.
        var gold = playerData.GetInstance().baginfo.gold;

        // The map marks two ways, two people, nine kinds of foes, and who has strayed here today.
        Play("tap PanelBtns/Btn/Row/MapBtn\nwait FieldMap/Side/Stray\npass 0.5");
        // Two ways, two people, nine foes and one stray make 14. The player's own mark and hidden
        // ones are left out.
        Assert.Equal(14, World.Find("FieldMap")!.Find("Marks")!.Children.Count(static mark => mark.Active && mark.Name != "Own"));
        Play("tap FieldMap/backBtn\npass 0.5");

        // Nobody is won by standing about: they come, and hurt.
        WalkTo(FirstCrabs);
        Assert.True(Host.RunUntil(() => Hero.currentHp < Hero.maxHp, 20));
        // The nearest foe stands for the kind that attacks here, and its full health pins the
        // numbers the fight is balanced on.
        var crab = Field.enemy.MinBy(foe => Vector3.Distance(foe.Object.Position, Hero.Object.Position))!;
        Assert.Equal(574, crab.maxHp);
        // The key is held, not tapped, until the reward arrives, and must be released so that the
        // hero stops hitting back and can fall below.
        Hands.Press(Key.Space);
        Assert.True(Host.RunUntil(() => playerData.GetInstance().baginfo.gold == gold + 20, 60));
        Hands.Release(Key.Space);

        // Whoever has fallen gets up at the camp.
        Assert.True(Host.RunUntil(() => Hero.isDie, 120));
        Host.Run(6);
        UIDeadToReborn.GetInstance()!.OnSafeReborn();
        Assert.True(Host.RunUntil(() => !Hero.isDie && Hero.currentHp == Hero.maxHp, 5));
        // Rebirth must set him down at the camp, within 1 of this point, not where he fell.
        Assert.InRange(Vector3.Distance(Hero.Object.Position, new Vector3(14, 0, 11)), 0, 1);

        // This spot leads back to town. WalkTo returns as soon as the scene changes, so the wait
        // below covers the loading.
        WalkTo(new Vector3(8.6f, 0, 6));
        Assert.True(Host.RunUntil(() => GameLibrary.IsMajorScene() && UI_Setting.GetInstance() != null, 40));
        Assert.InRange(Vector3.Distance(Hero.Object.Position, Gate), 0, 8);
    }

    [Fact]
    public void In_town_the_hero_wears_his_outfit_with_his_pet_behind_him_and_looks_about()
    {
        const int hero = 201001500, outfit = 901001520;
        BeginGrown([hero]);
        // The server must own the outfit first; putting it on is then asked for by a message, as
        // the client does it.
        Server.Do(playerData.GetInstance().selfData.playerId, static turn => turn.Of<Roster>().Heroes[hero].Outfits.Add(outfit));
        PetModel.Instance.mainPetID = QvDataNodeTable<PetNode>.GetSingleton().DataNodeList!.Keys.First();
        // Taken before the request, since the change is recognised only by comparing looks.
        var before = Look();
        MessageController.Instance.Send(Ask.WearOutfit, new JsonMap { ["arg1"] = hero, ["arg2"] = outfit }, C2SMessageType.ActiveWait);
        Assert.True(Host.RunUntil(() => Look() != before, 3));
        // Exactly one active pet may follow this hero; a second one left behind would fail here,
        // too.
        Assert.Single(World.FindComponents<Pet_AI>(), static pet => pet.Object.ActiveInTree && pet.master == Hero);
        var dressed = Look();
        End();

        Begin();
        Play(Return + "\npass 2");
        // The new session must build the same parts from what was stored, without the outfit being
        // asked for again.
        Assert.Equal(dressed, Look());
        Assert.True(Host.RunUntil(static () => Hero.pm!.ani!.Current().Is("Idle01"), 12));

        // Joins each rendered part's model name and girth into one text, so that a swapped, added
        // or resized part makes it differ.
        static string Look() => string.Join(' ', Hero.Object.GetComponentsBelow<ModelRenderer>().Select(static part => $"{part.Model!.Name} {part.Model.Girth}"));
    }

    [Fact]
    public void A_long_way_to_somebody_is_ridden()
    {
        Begin();
        Play(Newcomer);
        // Gives one mount and puts it to use at once; the client meets it in the next session.
        Server.Do(playerData.GetInstance().selfData.playerId, static turn => (turn.Of<Stables>().Owned, turn.Of<Stables>().Used) = ([601000100], 601000100));
        End();

        Begin();
        Play(Return);
        var guide = TaskAutoTraceManager._instance!;
        // The search acts as it goes: for each person on this map it starts the walk, then asks
        // whether the hero mounted for it. The first who makes him ride ends the search with that
        // ride still under way. The map is tested first, so nobody elsewhere is walked to.
        var far = DatasManager.Instance.GetDatas<NpcData>()!.First(person => person.mapid == 20000 && guide.MoveToTargetPosition(person.ID, TaskMoveTarget.MoveToNpc, 0) && Hero.pm!.isRiding);
        Assert.True(Host.RunUntil(() => !guide.IsTaskOperation, 60), $"never comes to {far.ID}");
        // The task being over isn't enough: it could also have been dropped half way, so the
        // distance is checked as well.
        Assert.InRange(Vector3.Distance(guide.targetPosition, Hero.Object.Position), 0, 3);
        Assert.Equal(601000100, Hero.pm!.mountedId);
    }

    [Fact]
    public void A_tap_between_two_tasks_does_not_reach_the_ground()
    {
        Begin();
        Play(Newcomer + "\nwait TaskTrackerItem/Go 10\npass 2");
        var tracker = UITaskTracker.instance!.Object;
        // Screen positions of the visible rows, measured once and kept while the taps are tried.
        var rows = tracker.GetComponentsBelow<UITaskItemZhuiZong>().Where(static row => row.Object.ActiveInTree).Select(static row => ScreenSpace.FromWorld(row.Object.Position)).ToArray();
        Assert.NotEmpty(rows);
        // Moves down from the row with the greatest Y in steps of 2, keeping its X, so the gaps
        // between rows are tried as well. Rows at 400 and 340 give 400, 398 and so on to 342.
        for (var at = rows.MaxBy(static row => row.Y); at.Y > rows.Min(static row => row.Y); at.Y -= 2)
            Assert.True(TouchRouter.Find(at) != null, $"nothing takes a tap at {at}");
    }

    [Fact]
    public void Neighbours_stroll_about_the_town()
    {
        Begin();
        Play(Newcomer);
        Host.Run(2);
        // Kept as an array, so that index i means the same neighbour here and in the positions
        // taken below.
        var near = playerData.GetInstance().NearRIarr.Values.Where(static role => role.accID != 0).ToArray();
        Assert.True(near.Length > 1);
        Assert.All(near, static role => Assert.NotNull(role.RoleObj));
        var before = near.Select(static role => role.RoleObj!.Position).ToArray();
        Host.Run(30);
        // One of them having moved more than 2 is enough; somebody whose body is gone by now
        // counts as having moved on.
        Assert.Contains(Enumerable.Range(0, near.Length), i => near[i].RoleObj == null || Vector3.Distance(near[i].RoleObj!.Position, before[i]) > 2);

        // A tap tells who somebody is, as soon as one stands before them.
        var other = playerData.GetInstance().NearRIarr.Values.First(static role => role.accID != 0 && role.RoleObj != null);
        // At most five approaches, since the other may stroll on. The goal is about 1.13 beside
        // them and WalkTo stops within 0.4 of it, so one approach brings the hero under 3 if they
        // stand still.
        for (var steps = 0; steps < 5 && Vector3.Distance(Hero.Object.Position, other.RoleObj!.Position) > 3; steps++)
            WalkTo(other.RoleObj.Position + new Vector3(0.8f, 0, -0.8f)); // they may have walked on meanwhile
        Play($"tap {other.name}\nwait FriendItemInfoTips 5\npass 0.5");

        // They dress anew, get on a mount and off it.
        var (unit, mount) = (other.RoleObj!, QvDataNodeTable<UIMountNode>.GetSingleton().DataNodeList!.Keys.First());
        Tell(new JsonMap { ["fg"] = (long)UpdatePlayerInfoType.Mount, ["ky"] = (long)other.keyID, ["mt"] = mount });
        Assert.Equal(mount, unit.GetComponent<PlayerMotion>()!.mountedId);
        // Picks whichever of two heroes the neighbour isn't, so that the message really changes
        // something.
        Tell(new JsonMap { ["fg"] = (long)UpdatePlayerInfoType.heroId, ["ky"] = (long)other.keyID, ["ri"] = other.roleID == 201000100 ? 201000400 : 201000100 });
        Host.Run(0.5f);
        // The old body must be gone or no longer be the role's.
        Assert.True(unit == null || unit != other.RoleObj);
        Assert.Equal(other.roleID, other.RoleObj!.GetComponent<CharacterState>()!.CharData!.id);
        // The news about the hero says nothing of the mount, so the new body must have taken it
        // over from the role.
        Assert.Equal(mount, other.RoleObj.GetComponent<PlayerMotion>()!.mountedId);

        // Hands the news straight to the client's registered handler, packed as a list of one,
        // without the server taking part.
        static void Tell(JsonMap news) =>
            CHandleMgr.GetSingle().GetHandle(MessageID.c_update_player_sync_info)!(new CReadPacket { data = new JsonMap { ["list"] = new object[] { news } } });
    }

    private void GoOut()
    {
        Host.Run(1);
        WalkTo(Gate);
        // The scene's name alone isn't enough: the steps that follow need a living hero in it.
        Assert.True(Host.RunUntil(() => World.Current.SceneName == "LGhuangyuan" && CharacterManager.PlayerAlive, 40));
        Host.Run(1);
        Assert.InRange(Vector3.Distance(Hero.Object.Position, new Vector3(12, 0, 9)), 0, 1);
    }

    /// <summary>Steers by directions, as a player does.</summary>
    private void WalkTo(Vector3 place)
    {
        // Remembered so that walking through a gate ends the walk.
        var scene = World.Current.SceneName;
        var path = new NavigationPath();
        Assert.True(Host.RunUntil(() =>
        {
            // A change of scene or the hero's death also ends the walk without failing, so callers
            // check for themselves where he is. Both are tested before his position is read,
            // because there may be no hero to ask.
            if (World.Current.SceneName != scene || !CharacterManager.PlayerAlive || Hero.Object.Position is var here && BattleUtil.V3ToV2Dis(here, place) < 0.4f)
                return true;
            // Sought anew at each poll, so the way stays right if he is pushed aside. With several
            // corners he heads for Corners[1]; with one or none, straight for the place.
            Hero.pm!.nav.FindPath(place, path);
            Hero.pm.Move((path.Corners.Count > 1 ? path.Corners[1] : place) - here, false);
            return false;
        }, 90));
    }
}
