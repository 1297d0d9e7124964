/*
 * Checks helpers that work on scene objects: FerrowUtil, which sorts a grid and fills it with
 * icons, IconPrefabView, which draws one item, and GMCommand, which runs typed commands. The
 * objects are built by hand under the root of a Screen, and the tests read the children, sprites
 * and labels afterwards. The Screen is made and disposed around every test.
 */
using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class GameWideTests : IDisposable
{
    private readonly Screen screen = new();

    public void Dispose() => screen.Dispose();

    [Fact]
    public void Rewards_that_can_be_fetched_come_first()
    {
        var grid = new SceneObject("Grid", screen.Root).AddComponent<Grid>();
        // A and C can both be fetched, and C comes out ahead of A, so among those the later child
        // goes first. B and D follow in the order they had.
        var states = new Dictionary<SceneObject, BtnState>
        {
            [new("A", grid.Object)] = BtnState.GetReward,
            [new("B", grid.Object)] = BtnState.NoGetReward,
            [new("C", grid.Object)] = BtnState.GetReward,
            [new("D", grid.Object)] = BtnState.AlreadyReward,
        };
        FerrowUtil.SortGridChildPosByBtnState(grid, states);
        Assert.Equal("CABD", string.Concat(grid.Object.Children.Select(c => c.Name)));
    }

    [Fact]
    public void Icons_fill_hidden_places_before_new_ones_are_made()
    {
        var grid = new SceneObject("Grid", screen.Root).AddComponent<Grid>();
        var template = SceneObject.NewTemplate("Icon");
        foreach (var id in new[] { 1, 2, 3 })
            FerrowUtil.CreateIconItem(grid, template, new ItemData(id), SovereignWelfareTipPosType.None, true);
        // Hiding leaves the icons in the grid as inactive children, which the next calls take
        // over: three places stay three, with 7 and 8 in two of them.
        FerrowUtil.HideItem(grid);
        Assert.Equal((0, 0), (FerrowUtil.GetActiveChildCount(grid), FerrowUtil.GetActiveChildNumber(grid)));
        foreach (var id in new[] { 7, 8 })
            FerrowUtil.CreateIconItem(grid, template, new ItemData(id), SovereignWelfareTipPosType.None, true);
        Assert.Equal(["7", "8"], FerrowUtil.GetActiveGameObject(grid)!.Select(c => c.Name));
        // The two counts are not interchangeable. With two active icons GetActiveChildCount gives
        // 1 and GetActiveChildNumber gives 2, though both give 0 when none is active.
        Assert.Equal((1, 2, 3), (FerrowUtil.GetActiveChildCount(grid), FerrowUtil.GetActiveChildNumber(grid), grid.Object.ChildCount));
    }

    [Fact]
    public void An_icon_shows_its_items_grade_count_and_name()
    {
        // The view finds name, grade and icon through the item's id, so the state must be stored
        // under 5 before Show. Grade 4 picks the frame "lan".
        GameLibrary.Instance().ItemStateList[5] = new ItemNodeState { name = "Rope", grade = 4, icon_name = "rope", icon_atlas = "Prop" };
        var at = new SceneObject("Icon", screen.Root);
        var view = at.AddComponent<IconPrefabView>();
        (view.icon, view.iconFrame) = (Part<Sprite>(at), Part<Sprite>(at));
        (view.count, view.nameLabel, view.maskObj) = (Part<Label>(at), Part<Label>(at), new SceneObject("Mask", at));
        view.ChangeActiveState(true, false);
        view.Show(new ItemData(5) { Count = 3 }, true, SovereignWelfareTipPosType.None);
        Assert.Equal(("rope", "lan", "3", "Rope"), (view.icon.SpriteName, view.iconFrame.SpriteName, view.count.Text, view.nameLabel.Text));
        Assert.Equal((true, false), (view.count.Object.Active, view.maskObj.Active));
        view.Show(new ItemData(5), false, SovereignWelfareTipPosType.None);
        // Without a count the number's object is switched off, and a name that is not wanted
        // becomes one space, not an empty text.
        Assert.Equal((false, " "), (view.count.Object.Active, view.nameLabel.Text));

        // Every part sits on a child object of its own, so switching off the count does not hide
        // the other parts.
        static T Part<T>(SceneObject at) where T : Component => new SceneObject(typeof(T).Name, at).AddComponent<T>();
    }

    [Fact]
    public void Unknown_commands_are_told()
    {
        using var log = new LogLines();
        GMCommand.AddCommand("LowMemory");
        GMCommand.AddCommand("SetResolution 1920,1080");
        Assert.Empty(log.Errors);
        // The leading space makes the name unknown, and the second command lacks one of its two
        // numbers. Both leave an error instead of throwing.
        GMCommand.AddCommand(" LowMemory");
        GMCommand.AddCommand("SetResolution 1920");
        Assert.Equal(2, log.Errors.Count);
    }
}
