using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Follows the guide that the server leads through the town. Its step is one number, the guide's key; what the player touches
/// completes the step, ends the guide or only takes its words away.
/// </summary>
public sealed class GuideManager
{
    private const int TypeWord = 831, DoneWord = 833;

    /// <summary>Guides that begin with an event; their marks in the done word are the places in this list, from 1.</summary>
    private static readonly int[] Starts = [919, 1219, 2125, 2319, 2719, 2919, 3019, 3219, 4419, 1919];

    /// <summary>What the touch of each control completes, and what else it does.</summary>
    private static readonly Dictionary<string, (int[] Keys, Otherwise Else)> Controls = new()
    {
        ["bc"] = ([906], Otherwise.Nothing),
        ["EctypeBtn"] = ([919, 1919], Otherwise.Nothing),
        ["LevelScene"] = ([1092, 92101], Otherwise.Ends),
        ["BtnBattle"] = ([1204], Otherwise.Ends),
        ["HeroBtn"] = ([1419], Otherwise.AsInTown),
        ["AltarBtn"] = ([1219, 4419], Otherwise.Nothing),
        ["LeftBtn"] = ([1331, 4531], Otherwise.Ends),
        ["GoldBtn"] = ([2125], Otherwise.AsInTown),
        ["1V1"] = ([25110], Otherwise.Ends),
        ["ArenaABtn"] = ([2719, 2319], Otherwise.Nothing),
        ["ArenaBtn"] = ([2471], Otherwise.Ends),
        ["Icon"] = ([2697, 4297, 4897], Otherwise.Ends),
        ["ShopBtn"] = ([3019], Otherwise.Nothing),
        ["EnchantBtn"] = ([2919], Otherwise.Nothing),
        ["EquipBtn"] = ([3219], Otherwise.Nothing),
        ["IconBtn"] = ([33120, 36120], Otherwise.Ends),
        ["StrengthenThriceBtn"] = ([34120], Otherwise.Ends),
        ["EvolveBtn"] = ([35120], Otherwise.Ends),
        ["OneEvolvesBtn"] = ([37120], Otherwise.Ends),
        ["BackBtn"] = ([38120, 4031, 4731], Otherwise.AsInTown),
        ["OKBtn"] = ([3938, 4638], Otherwise.Ends),
        ["Embattle"] = ([4119], Otherwise.Nothing),
        ["ConfirmBtn"] = ([4397], Otherwise.Ends),
        ["UITaskRewardPanel"] = ([], Otherwise.Nothing),
        ["Upgrade"] = ([], Otherwise.Nothing),
        ["Mask"] = ([], Otherwise.Nothing),
        ["Close"] = ([], Otherwise.Nothing),
        ["SpriteBtn"] = ([], Otherwise.Nothing),
    };

    /// <summary>Begin in the menu: another button there only takes the words away.</summary>
    private static readonly int[] BeginInMenu = [906, 919, 1219, 4419, 2319, 2719, 2919, 3019, 3219];

    private static GuideManager? instance;

    private enum Otherwise { Nothing, Ends, AsInTown }

    private static playerData Player => playerData.GetInstance();

    private static GuideData Guide => Player.guideData;

    public static GuideManager Single() => instance ??= new GuideManager();

    /// <summary>Some bits of an info word.</summary>
    public static int GetBitValue(uint value, int start, int size) => (int)((value >> start) & ((1UL << size) - 1));

    /// <summary>The guide's mark in the done word; 0 for one without.</summary>
    public static int GetStart(int key) => Array.IndexOf(Starts, key) + 1;

    public static bool CheckuIdIsStart(int key) => GetStart(key) > 0;

    public static bool CheckuIdIsOver(int key) => GetStart(key) is > 0 and var mark && IsDone(mark);

    /// <summary>Goes on where the player's info words say that the guide stopped.</summary>
    public void InitData() => Guide.guideId = GetBitValue(Player.infodata[TypeWord], 17, 16);

    /// <summary>The player has touched something: perhaps what the guide waits for.</summary>
    public void SetObject(SceneObject go)
    {
        if (Guide.uId == 0 || UIGuidePanel.Single() == null || NextGuidePanel.Single() == null || ShowTipMgr.Instance.HasMore)
            return;
        var (keys, otherwise) = Controls.TryGetValue(go.Name, out var control) ? control : ([], Otherwise.AsInTown);
        if (keys.Contains(Guide.uId))
            NextGuide();
        else if (otherwise == Otherwise.Ends)
            End();
        else if (otherwise == Otherwise.AsInTown && GameLibrary.IsMajorScene())
            TouchInTown();
    }

    /// <summary>The step is done: the server says what comes next.</summary>
    public void NextGuide()
    {
        if (UIGuidePanel.Single() is not { } hand || !hand.Rest())
            return;
        ClientSendDataMgr.GetSingle().GetGuideSend().SendGuidStep(0);
        NextGuidePanel.Single()?.Close();
    }

    /// <summary>Takes hand and words away.</summary>
    public void NoNextGuide()
    {
        if (UIGuidePanel.Single() is { } hand && hand.Rest())
            NextGuidePanel.Single()?.Close();
    }

    /// <summary>Forgets the guide. Those that lead through several pages are over for the server, too.</summary>
    public void NoNextGuideSelect()
    {
        var mark = Guide.uId switch
        {
            1092 or 1204 => 1, 1331 => 2, 2269 => 3, 2471 or 2697 or 25110 => 4, 2871 => 5, 4101 => 10, _ => 0,
        };
        if (mark != 0 && !IsDone(mark))
            ClientSendDataMgr.GetSingle().GetGuideSend().SendGuidStep(CGuideSend.End);
        Guide.uId = 0;
    }

    private static bool IsDone(int mark) => GetBitValue(Player.infodata[DoneWord], mark, 1) == 1;

    /// <summary>Nothing more is shown or asked.</summary>
    public void End()
    {
        NoNextGuide();
        NoNextGuideSelect();
    }

    private void TouchInTown()
    {
        if (BeginInMenu.Contains(Guide.uId))
            NextGuidePanel.Single()?.Close();
        else
            End();
    }
}

public sealed partial class GUIManager
{
    internal static partial void Touched(SceneObject control) => GuideManager.Single().SetObject(control);
}
