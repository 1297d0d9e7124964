using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Play.Tests;

/// <summary>The main city's screen, out of the pack.</summary>
public sealed class CityTests : IDisposable
{
    private readonly Host host;
    private readonly playerData me;

    public CityTests()
    {
        Statics.Cover(typeof(StartLoadData).Assembly);
        ComponentTypes.Add(typeof(StartLoadData).Assembly);
        host = new Host();
        Resources.Use(new PackIndex(TestPack.Folder));
        var game = new SceneObject("StartLoadData");
        game.KeepAcrossScenes();
        game.AddComponent<Harbour.Game.Game>();
        game.AddComponent<StartLoadData>();
        JsonDataLoadManager.Instance.StartLoadDatas(null);
        Assert.True(host.RunUntil(() => JsonDataLoadManager.Instance.LoadFinish));
        me = playerData.GetInstance();
        (me.selfData.playeName, me.selfData.level, me.selfData.FightLv) = ("Rowan", 12, 845);
        (me.baginfo.gold, me.baginfo.diamond, me.baginfo.strength) = (128450, 60, 86);
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void It_tells_who_the_player_is_and_what_they_own()
    {
        Enter();
        Assert.Equal(("Rowan", "12", "845"), (Read("UIRole/RoleName"), Read("UIRole/LevelPlate/Level"), Read("UIRole/FightTxt")));
        Assert.Equal(("128.4K", "60", "86/120"), (Read("UIRole/GoldCount"), Read("UIRole/DiamondCount"), Read("UIRole/TiliCount")));

        me.RoleMoneyHadler(MoneyType.Gold, 7);
        me.ActionPointHandler(ActionPointType.Energy, 130);
        me.RoleLvAndExpHandler(13, 0);
        Assert.Equal(("7", "[5eaeff]130[-]/", "13"), (Read("UIRole/GoldCount"), Read("UIRole/TiliCount")[..15], Read("UIRole/LevelPlate/Level")));
    }

    [Fact]
    public void Buttons_wait_for_their_function_and_say_when_nothing_is_behind_them()
    {
        me.selfData.level = 1;
        Enter();
        Assert.True(IsShown("UISetting/CenterRightGrid/EctypeBtn"));
        Assert.False(IsShown("UISetting/CenterRightGrid/SocietyBtn"));
        Assert.False(IsShown("UISetting/EquipBtn"));
        me.selfData.level = 60;
        var menu = UI_Setting.GetInstance()!;
        menu.SetCenterBtnShow();
        menu.SetBottomBtnShow();
        Assert.True(IsShown("UISetting/CenterRightGrid/SocietyBtn") && IsShown("UISetting/EquipBtn"));

        me.selfData.level = 1;
        menu.OnEquipBtn();
        host.Frame();
        Assert.Equal(QvDataNodeTable<UnLockFunctionNode>.GetSingleton().FindDataByType(14)!.limit_tip, UIPromptBox.Instance!.label.text);
    }

    [Fact]
    public void The_menu_above_folds_away_and_comes_back()
    {
        Enter();
        var top = World.Find("UISetting")!.Find("TopTween")!;
        var place = top.LocalPosition;
        UI_Setting.GetInstance()!.shrinkTopBtn.onClick!();
        host.Run(1);
        Assert.True(top.LocalPosition.X > place.X + 700);
        UI_Setting.GetInstance()!.shrinkTopBtn.onClick!();
        host.Run(1);
        Assert.Equal(place, top.LocalPosition);
        Assert.False(UI_Setting.GetInstance()!.isShrinkTop);
    }

    [Fact]
    public void The_city_rests_behind_a_panel_that_stays_longer_than_a_second()
    {
        Enter();
        var camera = Camera.Main!;
        var mask = camera.LayerMask;
        ShowOrHideModel.ShowEvent!(false);
        host.Run(0.5f);
        ShowOrHideModel.ShowEvent(true);
        host.Run(1.5f);
        Assert.Equal(mask, camera.LayerMask);
        ShowOrHideModel.ShowEvent(false);
        host.Run(1.5f);
        Assert.Equal(0, camera.LayerMask);
        ShowOrHideModel.ShowEvent(true);
        Assert.Equal(mask, camera.LayerMask);
    }

    [Theory]
    [InlineData(50, 100, 0, 0.5f, 0, 58f, 1)]
    [InlineData(97, 100, 0, 0.97f, 0, 157.1f, 0.8f)]
    [InlineData(80, 100, 30, 0.8f, 1, null, 0)]
    public void The_health_bar_marks_its_end_and_shows_the_shield(float health, float most, float shield, float value, float alpha, float? x, float size)
    {
        Enter();
        var strip = UIRole.Instance!;
        strip.OnHpBarChange(health, most, shield);
        Assert.Equal((value, alpha, x is not null), (strip.hpSlider.Value, strip.SpSheild.Alpha, strip.hpSpliter.Object.Active));
        if (x is null)
            return;
        Assert.Equal(x.Value, strip.hpSpliter.Object.LocalPosition.X, 0.1f);
        Assert.Equal(size, strip.hpSpliter.Object.LocalScale.X, 0.01f);
    }

    private static string Read(string path) => At(path).GetComponent<Label>()!.Text;

    private static bool IsShown(string path) => At(path).ActiveInTree;

    private static SceneObject At(string path)
    {
        var cut = path.IndexOf('/');
        return World.Find("MajorCityDefaultPanle(Clone)")!.Find(path[..cut])!.Find(path[(cut + 1)..])!;
    }

    private void Enter()
    {
        Harbour.Engine.Scenes.Load("UI_MajorCity01");
        Assert.True(host.RunUntil(() => UI_Setting.GetInstance() != null, 5));
        host.Run(0.5f);
    }
}
