using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A side of the screen.</summary>
public enum LeftOrRight { Left, Right }

/// <summary>Whether a reward can be fetched.</summary>
public enum BtnState { NoGetReward, GetReward, AlreadyReward }

/// <summary>Where an item's icon puts its tip.</summary>
public enum SovereignWelfareTipPosType { None, Single, Month, Level, Day, Accumulative }

// What panels do with lists, buttons and models.
public static partial class FerrowUtil
{
    public static void HideItem(Layout? grid) => HideAll(ChildrenOf(grid));

    /// <summary>As <see cref="HideItem"/>, the last one first.</summary>
    public static void ReverseHideItem(Layout? grid) => HideAll(ChildrenOf(grid).Reverse());

    /// <summary>1 when anything is shown, else 0.</summary>
    public static int GetActiveChildCount(Layout? grid) => ChildrenOf(grid).Any(static c => c.Active) ? 1 : 0;

    public static int GetActiveChildNumber(Layout? grid) => ChildrenOf(grid).Count(static c => c.Active);

    /// <summary>None without a grid.</summary>
    public static List<SceneObject>? GetActiveGameObject(Layout? grid) =>
        grid == null ? null : [.. ChildrenOf(grid).Where(static c => c.Active)];

    /// <summary>Shows an item in the first hidden place of the grid, or in a new one. Hide all places first.</summary>
    public static void CreateIconItem(Layout? grid, SceneObject item, ItemData? data, SovereignWelfareTipPosType tipPos,
        bool isShowName)
    {
        if (grid == null || data is null)
            return;
        var place = ChildrenOf(grid).FirstOrDefault(static c => !c.Active);
        var isNew = place == null;
        if (place == null)
            place = item.Copy(grid.Object);
        if (place.GetComponent<IconPrefabView>() is { } view)
        {
            view.Show(data, isShowName, tipPos);
            view.ChangeActiveState(false, true);
        }

        place.Active = true;
        place.Name = data.Id.ToString(CultureInfo.InvariantCulture);
        if (!isNew)
            return;
        (place.LocalPosition, place.LocalScale) = (Vector3.Zero, Vector3.One);
        grid.LayOutLater();
    }

    /// <summary>What can be fetched comes first, what was fetched last.</summary>
    public static void SortGridChildPosByBtnState(Layout grid, IEnumerable<KeyValuePair<SceneObject, BtnState>>? states)
    {
        if (states is null)
            return;
        var all = states.ToList();
        var first = 0;
        foreach (var child in In(BtnState.GetReward))
        {
            child.SiblingIndex = 0;
            first++;
        }

        foreach (var child in In(BtnState.NoGetReward))
            child.SiblingIndex = first++;
        foreach (var child in In(BtnState.AlreadyReward))
            child.SiblingIndex = int.MaxValue;
        grid.LayOutLater();

        IEnumerable<SceneObject> In(BtnState state) => all.Where(s => s.Value == state).Select(static s => s.Key);
    }

    /// <summary>Puts an object below another, at its place, upright and in its own size, and shows it.</summary>
    public static void SetParent(SceneObject go, SceneObject parent)
    {
        go.SetParent(parent, Keep.Nothing);
        go.Active = true;
    }

    public static T GetOrAddComponent<T>(SceneObject go) where T : Component => go.GetOrAddComponent<T>();

    /// <summary>The screen has no notch: everything may stay where it is.</summary>
    public static void SetLiuHaiTransfrom(SceneObject? transform, LeftOrRight side)
    {
    }

    /// <summary>Greys a button out, or gives it back. Buttons with a sprite of their own for that show it.</summary>
    public static void GreyBtn(Button btn, bool isGrey, string normalSpriteName)
    {
        var sprite = btn.Object.GetOrAddComponent<Sprite>();
        btn.Object.GetOrAddComponent<HitArea>().Enabled = !isGrey;
        if (btn.DisabledSprite.Length > 0)
        {
            sprite.SpriteName = isGrey ? btn.DisabledSprite : normalSpriteName;
            return;
        }

        sprite.SetEnabled(!isGrey);
        if (!isGrey)
            sprite.Colour = Colour.White;
    }

    /// <summary>Lets a list glide to an offset, if it can glide.</summary>
    public static void RefreshScrollView(ScrollView scrollView, float offsetX, float offsetY)
    {
        if (scrollView.GetComponent<SpringMover>() is not { } mover)
            return;
        mover.Target = mover.Target with { X = offsetX, Y = offsetY };
        mover.Finished = null;
        mover.Enabled = true;
    }

    /// <summary>Shows a model in the interface; the player can turn it when its place allows that.</summary>
    public static void SetModelToUI(SceneObject? model, SceneObject? parent)
    {
        if (model == null || parent == null)
            return;
        SetParent(model, parent);
        model.SetLayerOfTree(UiRoot.Layer);
        if (parent.GetComponent<SpinWithMouse>() is { } spin)
            spin.target = model;
    }

    public static void GetIconAtlasBySindId(Sprite sprite, long skinId)
    {
        if (SkinOf(skinId) is not { } skin)
            return;
        sprite.Atlas = ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas);
        sprite.SpriteName = skin.iconName;
    }

    public static string GetIconSpriteNameBySindId(long skinId) => SkinOf(skinId)?.iconName ?? "";

    private static SkinData? SkinOf(long id)
    {
        var skin = DatasManager.Instance.GetData<SkinData>((int)id);
        if (skin is null)
            GameDebug.LogError($"未找到此皮肤ID:{id}的数据", DebugLevel.None);
        return skin;
    }

    private static IEnumerable<SceneObject> ChildrenOf(Layout? grid) => grid == null ? [] : grid.Object.Children;

    private static void HideAll(IEnumerable<SceneObject> children)
    {
        foreach (var child in children.ToArray())
            child.Active = false;
    }
}
