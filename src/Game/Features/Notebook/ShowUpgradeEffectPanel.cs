using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Announces a function that has opened: its sign grows in the middle, then flies to its place in the menu. What waits behind it
/// follows. One that was interrupted is announced again.
/// </summary>
[PerAccount]
public sealed class ShowUpgradeEffectPanel : Singleton<ShowUpgradeEffectPanel>
{
    private const string Template = "Prefab/UIPanel/ShowUpgradeEffectPanel";
    private const float Before = 0.3f, Growth = 0.6f, Reading = 1.6f, FlightSeconds = 0.5f;

    /// <summary>Below this level one thing at a time is announced: there is enough to look at.</summary>
    private const int FirstEvening = 20;

    private const int ByLevel = 1;

    /// <summary>From there a sign sets off that the player has read of already.</summary>
    private static readonly Vector3 AboveHero = new(0, 190, 0);

    private const string Opened = "[84CE67]";

    /// <summary>Where each function's way begins. Functions without one fly to the notebook.</summary>
    private static readonly (int[] Functions, Func<UI_Setting, UIRole, GUISingleButton?> Way)[] Ways =
    [
        ([1, 10, 23], static (menu, _) => menu.ectypeBtn),
        ([8, 17], static (menu, _) => menu.arenaABtn),
        ([13, 16, 18, 40, 47, 48, 91], static (menu, _) => menu.enchantBtn),
        ([14, 71, 72, 76], static (menu, _) => menu.equipBtn),
        ([20], static (menu, _) => menu.societyBtn),
        ([31, 33, 35], static (menu, _) => menu.altarBtn),
        ([34, 37], static (menu, _) => menu.taskBtn),
        ([44], static (menu, _) => menu.inscriptionBtn),
        ([49, 50, 51], static (menu, _) => menu.heroBtn),
        ([64], static (_, role) => role.petIcon),
        ([65], static (_, role) => role.shoucangBtn),
        ([68], static (menu, _) => menu.welfareBtn),
        ([77], static (_, role) => role.achieIcon),
        ([80], static (menu, _) => menu.carnivalBtn),
    ];

    public SceneObject? root;
    public UnLockFunctionNode? unLockNode;

    private bool isTapped;

    /// <summary>What the player has read of on the way home.</summary>
    private long told;

    public bool WasTold(UnLockFunctionNode function) => function.id == told;

    private static List<UnLockFunctionNode> Waiting => playerData.GetInstance().mUnloc;

    /// <summary>What has opened with a new level, and the player hasn't read of yet.</summary>
    public UnLockFunctionNode? FindUntold()
    {
        Waiting.Sort(static (a, b) => a.id.CompareTo(b.id));
        return Waiting.Find(function => function.unlock_system_type == ByLevel && !WasTold(function));
    }

    /// <summary>What further levels open, the next one first.</summary>
    public static IEnumerable<UnLockFunctionNode> Ahead => Tables.Rows<UnLockFunctionNode>()
        .Where(static function => function is { released: 1, unlock_system_type: ByLevel }
            && function.condition_parameter > playerData.GetInstance().selfData.level)
        .OrderBy(static function => function.condition_parameter);

    /// <summary>
    /// What has opened with a new level, in a few words; null when nothing has. What later levels open is no gift of this one. The player reads it now: only the sign will fly to its place.
    /// </summary>
    public (string Icon, string Name, string Words)? Tell()
    {
        if (FindUntold() is not { } opened)
            return null;
        told = opened.id;
        return (opened.icon_name, Opened + opened.remark, opened.system_des);
    }

    /// <summary>Announces the function, and then all that wait. Outside the city they go on waiting.</summary>
    /// <param name="isTold">The player has just read of it: only its sign flies to its place.</param>
    public void SetUpgradeData(UnLockFunctionNode function, bool isTold = false)
    {
        if (Global.IsCloseBranchGuide)
        {
            Waiting.Clear();
            ShowWays();
            return;
        }

        // On the way to the next fight the menu is away: a sign would fly to nowhere.
        if (StoryWay.IsOn && (isTold || WasTold(function)))
        {
            Leave(function);
            ShowWays();
            return;
        }

        if (!GameLibrary.IsMajorScene() || Game.UiRoot is not { ActiveInTree: true } || root.Alive() != null
            || Game.Instance.Alive() is not { } game
            || Control.CreatPrefab(Template, Game.UiRoot, null) is not { } made)
            return;
        made.Name = nameof(ShowUpgradeEffectPanel);
        root = made;
        game.StartRoutine(Announce(made, function, isTold || WasTold(function)));
    }

    private IEnumerator Announce(SceneObject made, UnLockFunctionNode? function, bool isTold)
    {
        var (father, sign) = (made.Find("Father")!, made.Find("SystemIcon")!);
        var mask = made.Find("Mask")!;
        Notices.Of(mask).Click = _ => isTapped = true;
        mask.GetComponent<Sprite>()!.Enabled = !isTold;
        while (function != null)
        {
            unLockNode = function;
            Fill(father.Find("Icon")!, father.Find("SystemName")!, function);
            Fill(sign, sign.Find("Label")!, function);
            father.Active = sign.Active = false;
            if (!isTold)
            {
                yield return Wait.Seconds(Before);
                if (made == null)
                    yield break;
                father.Active = true;
                father.GetComponent<GrowTween>()!.PlayForward();
                AudioController.Instance.PlayUISound("unlock", false, true);
                yield return Wait.Seconds(Growth);
                isTapped = false;
                var end = Time.Seconds + Reading;
                yield return Wait.For(() => isTapped || Time.Seconds >= end);
                if (made == null)
                    yield break;
                father.Active = false;
            }

            isTold = false;
            ShowWays();
            yield return null;
            if (made == null)
                yield break;
            if (WayOf(function.id) is { } way && sign.GetComponent<MoveTween>() is { } flight)
            {
                sign.Active = true;
                flight.From = AboveHero;
                flight.To = made.ToLocal(way.Position) with { Z = 0 };
                flight.PlayForward();
                yield return Wait.Seconds(FlightSeconds);
            }

            Leave(function);
            function = Waiting.FirstOrDefault();
            if (made == null)
                yield break;
        }

        made.Destroy();
        root = null;
    }

    private static void Leave(UnLockFunctionNode function)
    {
        Waiting.Remove(function);
        if (playerData.GetInstance().selfData.level < FirstEvening)
            Waiting.Clear(); // the others stand in the menu
    }

    private static void Fill(SceneObject icon, SceneObject name, UnLockFunctionNode function)
    {
        icon.GetComponent<Sprite>()!.SpriteName = function.icon_name;
        name.GetComponent<Label>()!.Text = function.remark;
    }

    /// <summary>The menus show what is open now.</summary>
    private static void ShowWays()
    {
        if (UI_Setting.GetInstance() is { } menu)
        {
            menu.SetTopBtnShow();
            menu.SetCenterBtnShow();
            menu.SetBottomBtnShow();
        }

        UIRole.Instance?.SetUnlocSystemBtnShow();
    }

    private static SceneObject? WayOf(int function)
    {
        if (UI_Setting.GetInstance() is not { } menu || UIRole.Instance is not { } role)
            return null;
        var way = Array.Find(Ways, way => way.Functions.Contains(function)).Way?.Invoke(menu, role);
        return way != null && way.Object.ActiveInTree ? TownDrawer.PlaceOf(way.Object) : null;
    }
}
