using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Other players are the heavy ones on shared maps: they come one after the other, and no more than the picture's quality allows.
public sealed partial class CreatePeople
{
    private const float OverAnchor = 0.1f, UsualHeight = 1.1f;

    /// <summary>Those who still have to wait, the first to come first.</summary>
    private readonly LinkedList<RoleInfo> OtherPlayerCreateQueue = [];

    /// <summary>Says something over somebody's head.</summary>
    public void Speak(long key, string text)
    {
        if (Follower(key) is { } follower)
            follower.Say(text);
    }

    /// <summary>Another player has turned to another hero or outfit: they come anew.</summary>
    public void Rebuild(RoleInfo role)
    {
        Remove(role);
        CreateOtherPlayer(role);
    }

    /// <summary>Shows the pet that goes with another player, or the mount that carries them, as their record has it.</summary>
    public void UpdateOtherPlayerInfo(long key, UpdatePlayerInfoType what)
    {
        if (Near.GetValueOrDefault(key) is not { } role || role.RoleObj.Alive()?.GetComponent<CharacterState>() is not { } unit)
            return;
        if (what == UpdatePlayerInfoType.Mount)
        {
            unit.pm!.Ride(role.mount > 0, role.mount, false);
            if (unit.pm.mount.Alive() is { } mount)
                mount.GetOrAddComponent<OtherPlayerClick>().roleInfo = role;
        }
        else if (role.petid > 0)
            unit.CreatePet(role.petid, role.petName);
        else
            unit.HidePet();
    }

    protected override void OnFrame()
    {
        if (Time.Frame % 2 != 0 || GameLibrary.isSkipingScene)
            return;
        var (shown, most) = (Shown(), serverMgr.GetInstance().GetMaxShowOtherPlayerCount());
        if (shown > most)
        {
            // The player wants a quicker picture: the last to come wait outside.
            var last = Near.Values.Last(static role => role.accID != 0 && role.RoleObj != null);
            Remove(last);
            OtherPlayerCreateQueue.AddLast(last);
        }
        else if (shown < most && OtherPlayerCreateQueue.First is { Value: var next })
        {
            OtherPlayerCreateQueue.RemoveFirst();
            CreatePlayer(next);
        }
    }

    private static int Shown()
    {
        var count = 0;
        foreach (var role in Near.Values)
            count += role.accID != 0 && role.RoleObj != null ? 1 : 0;
        return count;
    }

    private void CreateOtherPlayer(RoleInfo role)
    {
        if (!OtherPlayerCreateQueue.Contains(role))
            OtherPlayerCreateQueue.AddLast(role);
    }

    private void CreatePlayer(RoleInfo role)
    {
        var hero = new HeroData(role.roleID) { lvl = role.level, state = Modestatus.NpcPlayer,
            groupIndex = CharacterManager.playerGroupIndex };
        if (hero.node?.skinId?.value.Contains((int)role.skinId) == true)
            hero.skinId = role.skinId;
        if (hero.attrNode is null || BattleUtil.AddMoveComponents(Resource.CreatePlayerCharacter(hero, Object),
            BattleUtil.GetModelNode(hero), true) is not { } unit)
        {
            GameDebug.Log("角色ID不对", DebugLevel.None);
            return;
        }

        unit.pm!.nav.Avoidance = Avoidance.None;
        unit.InitData(hero);
        Put(unit, role);
        if (SceneBaseManager.instance.Alive() is { } scene)
            scene.AddCs(unit);
        unit.Object.Name = unit.Name = role.name;
        var height = unit.mHeadPoint.Alive() is { } head
            ? head.Position.Y - unit.Object.Position.Y + SetMainHeroName.AboveNeck + OverAnchor : UsualHeight;
        unit.Object.GetComponent<OtherPlayer>()!.Introduce(role, height);
        UpdateOtherPlayerInfo(role.keyID, UpdatePlayerInfoType.Pet);
        UpdateOtherPlayerInfo(role.keyID, UpdatePlayerInfoType.Mount);
    }

    /// <summary>Gives a new unit the place and the life of whom it stands for.</summary>
    private static void Put(CharacterState unit, RoleInfo role)
    {
        unit.pm!.nav.Enabled = false;
        unit.Object.Position = OnGround(new Vector3(role.posX, role.posY, role.posZ));
        unit.pm.nav.Enabled = true;
        (unit.isNetworking, unit.keyId, unit.rc) = (true, role.keyID, role.rc);
        unit.SetHP(role.maxHp, role.hp);
        unit.SetCurrentHp(role.hp);
        unit.Object.AddComponent<OtherPlayer>();
        role.RoleObj = unit.Object;
    }

    /// <summary>Takes somebody's unit off the map. Who still waits for one doesn't any more.</summary>
    private void Remove(RoleInfo role)
    {
        if (OtherPlayerCreateQueue.Remove(role) || role.RoleObj.Alive() is not { } body)
            return;
        role.RoleObj = null;
        if (body.GetComponent<CharacterState>() is { } unit)
        {
            if (SceneBaseManager.instance.Alive() is { } scene)
                scene.RemoveCs(unit);
            unit.HidePet();
            unit.pm.Alive()?.Ride(false, 0, false);
        }

        EffectPool.Instance.Despawn(body, true);
    }
}
