/*
 * Checks the stage that several screens share for their models, and the choice of worn gear as
 * material. The first test calls HeroPosEmbattle directly: modelList keeps the models shown,
 * another screen's model hides the one before, and DestryModel removes the latest and brings the
 * former back. The second opens the hero screens, fills the bag by hand and goes through the
 * question twice, once for each answer.
 */
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Heroes.Tests;

/// <summary>Screens share the showcase, and each finds its own hero again.</summary>
public sealed class ShowcaseTests : Journey
{
    private const long Rowan = 10100, Mira = 10140, Siskin = 10150;
    private const long Helmet = 101012100;

    private static HeroPosEmbattle Stage => HeroPosEmbattle.instance!;

    [Fact]
    public void A_unit_waits_while_another_screen_shows_its_own()
    {
        Begin();
        Play(Newcomer);
        var spin = new SceneObject("spin").AddComponent<SpinWithMouse>();
        var rowan = Show(Rowan, ModelDataType.HeroDetails, spin);
        // Asking again for the same hero on the same screen returns the model that already stands
        // there and adds none to the list.
        Assert.Same(rowan, Show(Rowan, ModelDataType.HeroDetails));
        Assert.Single(Stage.modelList);
        Assert.NotNull(rowan.Find("Enter")); // the light with which heroes arrive
        // Remembered because the dialogue moves the camera to another field of view, which has to
        // be undone when its model goes.
        var near = Stage.showCamera!.FieldOfView;

        Stage.CreatModelFromModelNodeByID(null, Mira, PosType.NpcPos, ModelDataType.Dialogue, null);
        Assert.False(rowan.Active);
        Assert.NotEqual(near, Stage.showCamera.FieldOfView);
        Stage.DestryModel();
        Assert.True(rowan.ActiveInTree);
        Assert.Equal(near, Stage.showCamera.FieldOfView);

        // The next one of the same screen takes the place, and turns under the same finger.
        var siskin = Show(Siskin, ModelDataType.HeroDetails);
        // The replaced model is gone only after a frame. The variable still holds a reference, so
        // the comparison with null below tells that the object has been destroyed.
        Host.Frame();
        Assert.True(rowan == null);
        // Siskin was shown without naming spin, so the stage itself has to pass on the component
        // that Rowan came with.
        Assert.Same(siskin, spin.sencondTarget);
        Assert.Same(Stage.taizi, spin.target);

        // Two that were asked for at once never stand in each other.
        Stage.DestryModel();
        Stage.CreatModelFromModelNodeByIDAsync("yx_020_show", 10200, PosType.TitlePos, ModelDataType.HeroDetails, null, null);
        Stage.CreatModelFromModelNodeByIDAsync("yx_035_show", 10350, PosType.TitlePos, ModelDataType.HeroDetails, null, null);
        Host.Run(1);
        // Both entries stay in the list, but only the one asked for first is visible.
        Assert.Equal([true, false], Stage.modelList.Select(static shown => shown.modelObj!.Active));
        Stage.DestryModel();
        Stage.DestryModel();
        // One call more than there are models: on an empty stage it has to do nothing.
        Stage.DestryModel();
        Assert.Empty(Stage.modelList);
    }

    [Fact]
    public void Gear_that_somebody_wears_is_used_up_only_after_a_question()
    {
        Begin();
        Play(Newcomer);
        var own = playerData.GetInstance().herodataList.Single();
        Control.ShowGUI(UIPanelID.UIHeroDetail, EnumOpenUIType.Fullscreen, false, [1, HeroType.All, own]);
        Host.Run(1);
        Control.ShowGUI(UIPanelID.HeroThrough, EnumOpenUIType.HalfOrChild, false, null);
        Host.Run(1);
        // The bag holds one worn helmet, a stack of three loose ones and a different piece that
        // must not be offered.
        EquipBagModel.Instance.bagItems =
        [
            new EquipBagItemData(Helmet) { Count = 1, heroId = own.id }, new EquipBagItemData(Helmet) { Count = 3 },
            new EquipBagItemData(Helmet + 1000) { Count = 1 },
        ];
        var slot = HeroThrough.Instance!._breakMaterList[0];
        // Four are needed and 1 + 3 are there, so the slot has enough only if the worn helmet
        // counts.
        slot.SetMaterialUIData(Helmet, 4, own, true);
        Assert.True(slot.IsMateriEnough);

        Play("tap HeroThrough/Materials/0/material\nwait HeroBreakEquipUIPanel\npass 0.5");
        var copies = HeroBreakEquipUI.Instance(null).Itemlist;
        // The loose stack comes first although the bag lists the worn helmet first, and its three
        // pieces share one row. That makes child 1 the worn one in the clicks below.
        Assert.Equal([0, own.id], copies.Select(static copy => copy.heroId));
        var rows = World.Find("HeroBreakEquipUIPanel(Clone)")!.Find("EquipPanel/ScrollView/WrapContent")!;
        Assert.Equal(2, rows.Children.Count(static row => row.Active));

        HeroBreakEquipUI.Instance(null).FindUIByObject(rows.GetChild(1))!.On_ClickIcon();
        // The left button declines: the slot stays empty and the list stays open for the second
        // try.
        Play("wait HeroBreakBomBoxPanel\npass 0.5\ntap HeroBreakBomBoxPanel/leftBtn\ngone HeroBreakBomBoxPanel");
        Assert.False(slot._IsEquiped);
        HeroBreakEquipUI.Instance(null).FindUIByObject(rows.GetChild(1))!.On_ClickIcon();
        // The right button agrees, which closes the list and leaves the wearer's id in the slot.
        Play("wait HeroBreakBomBoxPanel\npass 0.5\ntap HeroBreakBomBoxPanel/rightBtn\ngone HeroBreakEquipUIPanel");
        Assert.Equal((true, own.id), (slot._IsEquiped, slot.EquipHeroId));
    }

    private static SceneObject Show(long model, ModelDataType screen, SpinWithMouse? spin = null) =>
        Stage.CreatModelFromModelNodeByID(null, model, PosType.TitlePos, screen, spin)!;
}
