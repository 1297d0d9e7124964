using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Other players are the heavy ones on shared maps: they come one after the other, and no more than the picture's quality allows.
public sealed partial class CreatePeople
{
    private const float OverAnchor = 0.1f, UsualHeight = 1.1f, LineSeconds = 5;

    /// <summary>Those who still have to wait, the first to come first.</summary>
    private readonly LinkedList<RoleInfo> OtherPlayerCreateQueue = [];

    /// <summary>Says something over somebody's head.</summary>
    public void Speak(long key, string text)
    {
        if (UnitOf(key) is { isDie: false } unit && SceneUIManager.instance.Alive() is { } screen)
            screen.InsDialogBubble(unit.Object, Label.Escape(text), LineSeconds);
    }

    protected override void OnFrame()
    {
        if (OtherPlayerCreateQueue.First is not { Value: var next } || Time.Frame % 2 != 0)
            return;
        var shown = Near.Values.Count(static role => role.accID != 0 && role.RoleObj != null);
        if (shown >= serverMgr.GetInstance().GetMaxShowOtherPlayerCount())
            return;
        OtherPlayerCreateQueue.RemoveFirst();
        CreatePlayer(next);
    }

    private void CreatePlayer(RoleInfo role)
    {
        var hero = new HeroData(role.roleID) { lvl = role.level, state = Modestatus.NpcPlayer, groupIndex = CharacterManager.playerGroupIndex };
        if (role.skinId != 0)
            hero.skinId = role.skinId;
        if (hero.attrNode is null || SceneBaseManager.instance.Alive() is not { } scene || scene.CreateBattleHero(hero, Object) is not { } unit)
            return;
        Put(unit, role);
        unit.Name = role.name;
        unit.Object.GetComponent<OtherPlayer>()!.roleInfo = role;
        var height = unit.mHeadPoint.Alive() is { } head ? head.Position.Y - unit.Object.Position.Y + SetMainHeroName.AboveNeck + OverAnchor : UsualHeight;
        unit.Object.GetOrAddComponent<HeadName>().Show(Label.Escape(role.name), height);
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
}
