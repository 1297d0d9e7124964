/*
 * Runs a foldable column of buttons that lead from the square to other panels, and the badges on
 * them. Init wires the buttons, subscribes to red point news and gives the open buttons their
 * places; ShowHandler brings the badges up to date when the column is shown. Badges are fed in two
 * ways: RedPointControl works on the RedPoint components below the object, while SetMainSettingRed
 * sets redPoint from the manager's list, also when ShowFlags pushes it. OnDoDestroy drops the
 * subscription that Init made.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A column of further ways out of the square, which can be folded away. A screen has it by its template.</summary>
public sealed class UIRightContainer : GUIBase
{
    private const int Outings = 13, Stage = 8, Courts = 17, Guild = 20, Mounts = 39, Bag = 32, BeyondTheChart = 18;
    private const int ClickMusic = 11003, FoldMusic = 11016;

    /// <summary>The kinds of news that the badges tell of.</summary>
    private static readonly int[] Kinds = [3, 0, 7, 8, 9, 0];

    private static UIRightContainer? instance;

    public SceneObject jianTou;
    public SceneObject[] redPoint;
    public GUISingleButton EnchantBtn, ArenaABtn, SocietyBtn, ShoucangBtn, BagBtn, EndlessTrialBtn;

    private readonly List<RedPoint> RightRedPointList = [];
    private MoveTween? tweenP;
    private bool isclose;

    public static UIRightContainer? Instance => instance.Alive();

    public override UIPanelID GetUIKey() => UIPanelID.UIRightContainer;

    /// <summary>Lights the badges of what is in the list. An empty one changes nothing.</summary>
    public void SetMainSettingRed(OrderedDictionary<int, List<int>?> flags)
    {
        // Badge i looks for the key Kinds[i], or for i itself past the end of that table: badge 2
        // lights on key 7, badge 6 on key 6, and badges 1 and 5 both follow key 0. A missing key
        // puts its badge out, so a list that isn't empty must hold the full state and not just a
        // change.
        for (var i = 0; i < redPoint.Length && flags.Count > 0; i++)
            redPoint[i].Active = flags.ContainsKey(i < Kinds.Length ? Kinds[i] : i);
    }

    protected override void Init()
    {
        base.Init();
        instance = this;
        RightRedPointList.AddRange(Object.GetComponentsBelow<RedPoint>(withInactive: true));
        RedPointControl.Instance.InitLocalRedPointData(RightRedPointList, EnumMainRedPoint.RD_City, EnumRedPointLayer.Layer1, -1);
        RedPointManager.Instance.RefreshRedPointEvent += RefreshSeverData;
        tweenP = GetComponent<MoveTween>();
        Notices.Of(jianTou).Click = _ => Fold();
        Bind(BagBtn, Bag, static () => UIBagSystemMgr.Instance.SendMsg());
        Bind(ShoucangBtn, Mounts, static () =>
        {
            Global.mountId = 1;
            CityWays.Open(UIPanelID.UIMountAndPet);
        });
        Bind(SocietyBtn, Guild, static () => CityWays.Open(SocietyManager.Single().Door));
        // The function to check is picked while binding, not on the click, so it stays the same
        // until Init runs again.
        Bind(ArenaABtn, CityWays.IsOpen(Stage) ? Stage : Courts, static () => CityWays.Open(UIPanelID.UIPvP));
        Bind(EndlessTrialBtn, BeyondTheChart, static () => CityWays.Open(UIPanelID.UIExpeditionEnterPanel));
        Bind(EnchantBtn, Outings, static () => CityWays.Open(UIPanelID.UIExpeditionEnterPanel));
        UnLockSystem();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        RedPointControl.Instance.SetServerRedPointData(RightRedPointList);
        SetMainSettingRed(RedPointManager.Instance.GetRedList());
    }

    protected override void OnDoDestroy()
    {
        RedPointManager.Instance.RefreshRedPointEvent -= RefreshSeverData;
        base.OnDoDestroy();
    }

    /// <summary>
    /// The skip flag lets the click through without asking CityWays.Enter. The click sound plays
    /// even when the way is refused.
    /// </summary>
    private static void Bind(GUISingleButton button, int function, Action go) => button.onClick = () =>
    {
        if (DataDefine.isSkipFunction || CityWays.Enter(function))
            go();
        AudioController.Instance.PlayMusic(ClickMusic, 0, null, null, false);
    };

    private void RefreshSeverData(int id) => RedPointControl.Instance.SetSingleServerRedPointData(RightRedPointList, id);

    /// <summary>Buttons of what is open close up, from the lower right corner on.</summary>
    private void UnLockSystem()
    {
        (GUISingleButton Button, bool IsOpen)[] ways =
        [
            (BagBtn, CityWays.IsOpen(Bag)), (ShoucangBtn, CityWays.IsOpen(Mounts)), (SocietyBtn, CityWays.IsOpen(Guild)),
            (ArenaABtn, CityWays.IsOpen(Stage) || CityWays.IsOpen(Courts)), (EndlessTrialBtn, CityWays.IsOpen(BeyondTheChart)), (EnchantBtn, CityWays.IsOpen(Outings)),
        ];
        // The places are copied before a button moves, lowest first and from right to left where Y
        // is equal. Open buttons then fill them in the order of ways: with the bag closed and
        // mounts and guild open, those two take slots 0 and 1.
        Vector3[] slots = [.. ways.Select(static way => way.Button.Object.LocalPosition).OrderBy(static place => place.Y).ThenByDescending(static place => place.X)];
        foreach (var way in ways)
            way.Button.Object.Active = way.IsOpen;
        foreach (var (slot, way) in ways.Where(static way => way.IsOpen).Index())
            way.Button.Object.LocalPosition = slots[slot];
    }

    private void Fold()
    {
        isclose = !isclose;
        // The first click sets isclose, turns the arrow to 0 and plays the tween forward; the next
        // turns it back to 180 and plays it backwards.
        jianTou.LocalAngles = new Vector3(0, isclose ? 0 : 180, 0);
        tweenP.Alive()?.Play(backwards: !isclose);
        AudioController.Instance.PlayMusic(FoldMusic, 0, null, null, false);
    }
}

public sealed partial class RedPointManager
{
    partial void ShowFlags()
    {
        // A column that isn't active is passed over; ShowHandler fetches the list itself once it
        // is shown.
        if (UIRightContainer.Instance is { Object.ActiveInTree: true } column)
            column.SetMainSettingRed(redList);
    }
}
