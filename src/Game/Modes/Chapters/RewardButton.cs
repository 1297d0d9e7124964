using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A chest that opens for a page's stars, over what the server told of it: stars, gold, diamonds, a thing and its count, and whether
/// it was opened.
/// </summary>
public sealed class Chest(int[] values)
{
    public int Stars => values[0];

    public int Gold => values[1];

    public int Diamonds => values[2];

    public bool IsOpen => values[5] != 0;

    /// <summary>All that it holds.</summary>
    public IEnumerable<(long Id, int Count)> Things =>
        new (long Id, int Count)[]
        {
            (GoodsDataOperation.Instance.GetMoneyId(MoneyType.Gold), Gold),
            (GoodsDataOperation.Instance.GetMoneyId(MoneyType.Diamond), Diamonds),
            (values[3], values[4]),
        }.Where(static thing => thing is { Id: > 0, Count: > 0 });

    public bool IsReady(int stars) => !IsOpen && stars >= Stars;

    public void Open() => values[5] = 1;
}

/// <summary>A chest on the chapter map. It wobbles and glows while it can be opened.</summary>
public sealed class RewardButton : Component
{
    private const string Glow = "Effect/Prefabs/UI/UI_FBBX_01";
    private const float Pressed = 1.05f;

    public Sprite Sprite;
    public Label Label;

    /// <summary>It grows under the finger.</summary>
    public bool IsScaleSprite;
    public RedPoint? RPoint;

    [NotContent] public Chest? info;

    private SceneObject? boxEffect;
    private Action<RewardButton, bool>? OnPressClick, hovered;

    /// <summary>Shows the chest at its place in the row. An open one can't be pressed any more.</summary>
    public void RefreshUI(Chest chest, int index, int stars, Action<RewardButton, bool> press, Action<RewardButton, bool> hover)
    {
        info = chest;
        var number = index == 0 ? 1 : index + 2;
        Sprite.SpriteName = $"baox{number}_{(chest.IsOpen ? "open" : "close")}";
        Label.Text = string.Create(CultureInfo.InvariantCulture, $"x{chest.Stars}");
        (OnPressClick, hovered) = chest.IsOpen ? default : (press, hover);
        SetEffectActive(chest.IsReady(stars));
        Wobble(chest.IsReady(stars));
    }

    public void SetEffectActive(bool isEnable)
    {
        if (RPoint != null)
            RPoint.IsShow = isEnable;
        if (isEnable && boxEffect == null && Resources.Load<SceneObject>(Glow) is { } template)
            boxEffect = template.Copy(Sprite.Object);
        if (boxEffect != null)
            boxEffect.Active = isEnable;
    }

    public void Wobble(bool isOn) => Attention.Call(Object, isOn);

    private void OnPress(bool isDown)
    {
        if (IsScaleSprite && info is { IsOpen: false })
            Sprite.Object.LocalScale = new Vector3(isDown ? Pressed : 1);
        OnPressClick?.Invoke(this, isDown);
    }

    private void OnHover(bool isOver) => hovered?.Invoke(this, isOver);
}

/// <summary>What a chest holds, and how many stars it asks for.</summary>
public sealed class TipsLevel : Component
{
    public Label starL;
    public SceneObject[] goods;
    public Grid goodsGrid;

    /// <summary>Tells about a chest, above its button.</summary>
    public void RefreshUI(Chest chest, int stars, SceneObject button)
    {
        Object.Active = true;
        Object.LocalPosition = Object.LocalPosition with { X = button.LocalPosition.X };
        starL.Text = string.Create(CultureInfo.InvariantCulture, $"{stars}/{chest.Stars}");
        starL.Object.Parent.Alive()?.GetComponent<Table>()?.LayOut();
        var things = chest.Things.ToArray();
        for (var i = 0; i < goods.Length; i++)
        {
            goods[i].Active = i < things.Length;
            if (i >= things.Length)
                continue;
            var item = new ItemData(things[i].Id);
            ItemLook.DrawIcon(goods[i].Find<Sprite>("Icon"), item);
            var frame = goods[i].Find<Sprite>("Frame");
            (frame.Atlas, frame.SpriteName) = (ResourceManager.Instance.GetUIAtlas("Prop"), ItemData.GetFrameByGradeType(item.Node.grade));
            var count = goods[i].Find("Count")!;
            (count.Active, count.GetComponent<Label>()!.Text) = (true, FerrowUtil.Amount(things[i].Count));
        }

        goodsGrid.LayOut();
    }

    public void CloseUI() => Object.Active = false;
}

/// <summary>Lets something move on its place until it is noticed.</summary>
internal static class Attention
{
    /// <summary>Plays all tweens of the object, or puts it back to where they begin.</summary>
    public static void Call(SceneObject thing, bool isOn)
    {
        foreach (var tween in thing.GetComponents<Tween>())
        {
            tween.PlayForward();
            tween.ResetToStart();
            tween.Enabled = isOn;
        }
    }
}
