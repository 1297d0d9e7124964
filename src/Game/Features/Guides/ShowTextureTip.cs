using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A note in the city that speaks of one button after the other and shows its picture, for those who are new to them.
/// </summary>
[PerAccount]
public sealed class ShowTextureTip : Singleton<ShowTextureTip>
{
    // Rows of "parameter": seconds from one bubble to the next, and how long each stays.
    private const int Period = 8, Stay = 9;

    private const int ForBeginners = 1, UntilFirstTopUp = 2, GiftTaken = 2;

    /// <summary>So often it speaks of each after a login.</summary>
    private const int Rounds = 2;

    private const float Scale = 1.3f;

    /// <summary>Captions of the buttons beside it don't shine through.</summary>
    private const int OverButtons = 200;

    private CityhintsNode[] list = [];
    private SceneObject UI_Set;
    private Sprite TipShow;
    private int i, k;

    /// <summary>The menu has come up.</summary>
    public void Init(SceneObject menu)
    {
        list = [.. Tables.Rows<CityhintsNode>()];
        (UI_Set, k) = (menu, 0);
    }

    /// <summary>A second has passed over the menu.</summary>
    public void OnOneSecondFunc()
    {
        k++;
        // One hand is enough, and nobody reads a bubble below something else.
        var isBusy = SublineTaskManager.Instance.isSublineGuide || !CheckSubline.IsFree || TownDrawer.IsOpen;
        if ((isBusy || k == Parameter(Stay)) && TipShow != null)
            TipShow.Object.Active = false;
        if (isBusy)
            k = 0;
        if (k < Parameter(Period))
            return;
        k = 0;
        ShowTip();
    }

    private static int Parameter(int key) => Tables.Row<ParameterNode>(key)?.parameter_value ?? int.MaxValue;

    /// <summary>Points at the next button that is there and still needs it.</summary>
    private void ShowTip()
    {
        for (var tries = 0; tries < list.Length && i < Rounds * list.Length; tries++)
        {
            var row = list[i++ % list.Length];
            if (!IsMeant(row.unlock_type) || UI_Set.Find(row.map_icon ?? "") is not { ActiveInTree: true } icon)
                continue;
            Show(row, icon);
            return;
        }
    }

    private static bool IsMeant(int[]? condition)
    {
        var role = playerData.GetInstance().selfData;
        return condition is [ForBeginners, var last] && role.level <= last
            || condition is [UntilFirstTopUp, var below] && role.level < below && role.fRecharge < GiftTaken
            && DataDefine.isRecharge;
    }

    private void Show(CityhintsNode row, SceneObject icon)
    {
        // It goes with the button that it stood beside.
        if (TipShow == null)
        {
            TipShow = ResourceManager.Instance.LoadPrefab("Prefab/UIPanel/ShowTextTip")!.Copy(icon).GetComponent<Sprite>()!;
            foreach (var part in TipShow.Object.GetComponentsBelow<Widget>())
                part.Depth += OverButtons;
        }

        var bubble = TipShow.Object;
        bubble.SetParent(icon, Keep.Local);
        (bubble.LocalScale, bubble.Active) = (Vector3.One, true);
        // Beside the button lie others: it takes a free place of the menu.
        bubble.Position = UI_Set.ToWorld(new Vector3(row.place_id![0], row.place_id[1], 0));
        var (picture, button) = (bubble.Find<Sprite>("Icon"), icon.Find<Sprite>("Icon"));
        (picture.Atlas, picture.SpriteName) = (button.Atlas, button.SpriteName);
        TipShow.SpriteName = row.icon_name ?? "";
        TipShow.Resize((int)(row.icon_size![0] * Scale), (int)(row.icon_size[1] * Scale));
        var texts = (row.des ?? "").Split(',');
        var title = bubble.Find<Label>("title");
        title.Text = texts[Looks.Range(0, texts.Length)];
    }
}
