using Harbour.Engine;

namespace Harbour.Game;

/// <summary>An open map: the battle there has no end, and the server decides who falls.</summary>
public sealed partial class SceneField : SceneBaseManager
{
    internal const int StrayIsHere = 20024;
    private const int StrayIsHome = 20025;

    /// <summary>Who has strayed here today and still has to be shown home, by their row; 0 for nobody.</summary>
    public long Stray { get; private set; }

    protected override SceneType OwnType =>
        SceneManage.Instance.SceneID == EnumSceneID.Shiguangsenlin_YW ? SceneType.FD_SGSL : SceneType.FD_LG;

    /// <summary>
    /// Puts the player's hero on the map, armed: in the place of the one who walks there, else where the server said.
    /// </summary>
    public CharacterState? CreateWanderer()
    {
        var role = playerData.GetInstance().selfData;
        var hero = playerData.GetInstance().FindOrNewHeroDataById(GameLibrary.mainPlayer);
        (hero.state, hero.groupIndex) = (Modestatus.Player, 1);
        var (place, turn) = (role.GetPos(),
            World.FindComponent<PlaceRenderer>().Alive()?.Place.Alive()?.Spots.FirstOrDefault(s => s.Name == "start").Turn ?? 0);
        if (player is { } before)
        {
            (place, turn) = (before.Object.Position, before.Object.Angles.Y);
            RemoveCs(before);
            before.Object.Destroy();
        }

        if (CreateMainHero(hero, null, true) is not { } unit)
            return null;
        unit.pm!.nav.Enabled = false;
        (unit.Object.Position, unit.Object.Angles) = (CreatePeople.OnGround(place), new(0, turn, 0));
        unit.pm.nav.Enabled = true;
        ThirdCamera.instance.Alive()?.Jump();
        if (role.maxHp > 0)
            unit.SetHP(role.maxHp, role.maxHp);
        (unit.IsPlayer, unit.isNetworking, unit.keyId, role.hp) = (true, true, role.keyId, unit.maxHp);
        unit.Object.GetOrAddComponent<SetMainHeroName>();
        CharacterManager.GetOrCreate().Object.GetOrAddComponent<TaskAutoTraceManager>();
        return unit;
    }

    /// <summary>Something that the town talks about may be about who has strayed here.</summary>
    public void Hear(int news, long who) => Stray = news switch { StrayIsHere => who, StrayIsHome => 0, _ => Stray };

    /// <summary>Nothing ends here: whoever has had enough goes home.</summary>
    public override void WinCondition(bool isWin, bool isBackMajor)
    {
        // Whoever leaves amid an errand has other plans: the story doesn't lead them straight back.
        if (TaskManager.MainTask is not { taskProgress: TaskProgress.Complete })
            StoryWay.End();
        GoHome();
    }

    public override void ShowHealth(CharacterState unit)
    {
        base.ShowHealth(unit);
        if (unit.IsMainHero && UIRole.Instance is { } strip)
            strip.OnHpBarChange(unit.currentHp, unit.maxHp, unit.MagicShields);
    }
}
