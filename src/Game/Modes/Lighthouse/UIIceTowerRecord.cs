/*
 * Shows the recorded fights of others on one lighthouse floor, in one of two orders. Ticking a box
 * sends a request for the floor in CurThronNode; when the answer arrives, ReceiveData calls Show,
 * and ShowHandler fills the list from throneData.recordList. Each row draws the winner's heroes on
 * the left from its own record, but the defenders on the right from the panel's floor, which it
 * reaches through the static Instance. The panel must therefore be loaded and hold its floor
 * before rows are filled.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>How others got past a floor: the latest, or those watched most.</summary>
public sealed class UIIceTowerRecord : GUIBase
{
    /// <summary>
    /// Sent as "type" in the request. The boxes count from 0, so index 1 asks for MostWatched and
    /// any other index for Latest.
    /// </summary>
    private const int Latest = 1, MostWatched = 2;

    private static UIIceTowerRecord? m_Instance;

    public GUISingleButton backBtn;
    public GUISingleMultList recordsMultList;
    public GUISingleCheckBoxGroup checkBoxs;
    public SceneObject noRecordtip;

    /// <summary>The panel that was loaded last.</summary>
    public static UIIceTowerRecord? Instance => m_Instance.Alive();

    /// <summary>The floor whose records are shown.</summary>
    public ThroneNode? CurThronNode { get; set; }

    protected override uint[] HearsOf => [MessageID.pve_throne_record_list_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIIceTwoerRecord;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (messageID == MessageID.pve_throne_record_list_ret)
            Show();
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        m_Instance = this;
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // A missing first parameter, or one that is no ThroneNode, keeps the floor from before.
        CurThronNode = uiParams?.ElementAtOrDefault(0) as ThroneNode ?? CurThronNode;
        // Emptied so that the records of the floor shown before don't stand here while the answer
        // is awaited.
        playerData.GetInstance().throneData.recordList = [];
    }

    protected override void Init()
    {
        base.Init();
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
        checkBoxs.onClick = CheckBoxsOnClick;
        checkBoxs.DefauleIndex = 0;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        var records = playerData.GetInstance().throneData.recordList;
        noRecordtip.Active = records.Count == 0;
        recordsMultList.InSize(records.Count, 1);
        recordsMultList.Info([.. records]);
    }

    private void CheckBoxsOnClick(int index, bool isSelected)
    {
        // Only the box that becomes ticked sends a request; one that is unticked, or a panel
        // without a floor, sends nothing.
        if (isSelected && CurThronNode is { } floor)
            RequirRecordList(index == 1 ? MostWatched : Latest, floor.player_lv);
    }

    private static void RequirRecordList(int type, int layer) =>
        MessageController.Instance.Send(MessageID.pve_throne_record_list_req, new JsonMap { ["type"] = type, ["layer"] = layer },
            C2SMessageType.ActiveWait);
}

/// <summary>Somebody's heroes, and those who waited for them.</summary>
public sealed class UIIceTowerRecordItem : GUISingleItemList
{
    private const string Power = "101216", Floor = "UI_YY_LX_005", Watched = "UI_YY_LX_006", Number = "&W";

    public GUISingleLabel nameLab, timeLab, leftFighting, rightFighting, layerLab, replayCount;
    public GUISingleButton replayButton;

    private UIIceTowerRecordData? recordData;
    /// <summary>
    /// Both stay empty until InitItem has run, and Info indexes them without a check, so InitItem
    /// has to come first.
    /// </summary>
    private Place[] left = [], right = [];

    public override void Info(object? obj)
    {
        if (obj is not UIIceTowerRecordData record)
            return;
        recordData = record;
        // The age of the fight in seconds. The clamp catches a record that seems to lie in the
        // future: now 1000 and battle_time 1005 give 0, not -5.
        timeLab.text = TimeConversion(Math.Clamp(Auxiliary.GetNowTime() - record.battle_time, 0, int.MaxValue)
            .ToString(CultureInfo.InvariantCulture));
        nameLab.text = Label.Escape(record.playerName);
        leftFighting.text = TI18N.GetLang(Power) + FerrowUtil.Amount(record.power);
        // The defenders' power isn't part of the record; it comes from the shared throneData, so
        // the rows of one list show the same number.
        rightFighting.text = TI18N.GetLang(Power) + FerrowUtil.Amount(playerData.GetInstance().throneData.record_def_fc);
        layerLab.text = Filled(Floor, record.layer);
        replayCount.text = Filled(Watched, record.play_count);

        // Without a record there is nothing to watch.
        replayButton.Object.Active = replayCount.Object.Active = record.record_replayUrl.Length > 0;
        var floor = UIIceTowerRecord.Instance?.CurThronNode;
        for (var i = 0; i < UIIceTowerRecordData.Places; i++)
        {
            // The record's arrays must hold at least Places entries each; a place where nobody
            // fought carries the id Nobody.
            left[i].Show(record.LeftIDs[i], record.LeftLevels[i], record.LeftGrades[i], record.LeftStars[i]);
            // A floor may have fewer defenders than places: with three ids, places 3 and 4 are
            // shown as Nobody. Without a panel, a floor or ids, all five are. Level, grade and
            // stars belong to the floor, so its defenders share them.
            if (floor?.hero_id is { } defenders && i < defenders.Length)
                right[i].Show((int)defenders[i], floor.hero_lv, floor.hero_grade, floor.hero_star);
            else
                right[i].Show(UIIceTowerRecordData.Nobody, 0, 0, 0);
        }
    }

    protected override void InitItem()
    {
        (nameLab, timeLab, layerLab) = (LabelOf("NameLab"), LabelOf("timeLab"), LabelOf("LevelLab"));
        (leftFighting, rightFighting, replayCount) = (LabelOf("leftFighting"), LabelOf("rightFighting"), LabelOf("replayCount"));
        replayButton = Object.Find<GUISingleButton>("replayBtn");
        replayButton.onClick = OnReplayEvent;
        (left, right) = (Group("LeftHeroGroup"), Group("RightHeroGroup"));
    }

    private GUISingleLabel LabelOf(string part) => Object.Find<GUISingleLabel>(part);

    /// <summary>
    /// Puts the number where the text has its mark: "Floor &amp;W" with 12 becomes "Floor 12". A
    /// text without the mark comes back unchanged.
    /// </summary>
    private static string Filled(string text, int number) =>
        FerrowUtil.GetLanguageConfigValue(text)
            .Replace(Number, number.ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal);

    /// <summary>
    /// The children are numbered from 1, the array from 0: MainHero1 is place 0 and MainHero5 is
    /// place 4.
    /// </summary>
    private Place[] Group(string side) =>
        [.. Enumerable.Range(1, UIIceTowerRecordData.Places).Select(place => new Place(Object.Find($"{side}/MainHero{place}")!))];

    /// <summary>
    /// Needs a record taken by Info. The server is told the record's id, and the replay starts from
    /// the address in the record without waiting for an answer.
    /// </summary>
    private void OnReplayEvent()
    {
        MessageController.Instance.Send(MessageID.pve_throne_record_look_req, new JsonMap { ["id"] = recordData!.id },
            C2SMessageType.Active);
        ReplaySystem.Watch(this, recordData.record_replayUrl, ("", 0, 0));
    }

    /// <summary>A hero's place, with or without somebody.</summary>
    private sealed class Place(SceneObject cell)
    {
        private const int PlainGrade = 1;

        private readonly Sprite head = cell.Find<Sprite>("Hero"), frame = cell.GetComponent<Sprite>()!;
        private readonly Label level = cell.Find<Label>("Level");
        private readonly Grid stars = cell.Find<Grid>("Grid");

        /// <summary>
        /// An empty place keeps its frame, in the plain grade, and hides head, level and stars; the
        /// other arguments then don't matter.
        /// </summary>
        public void Show(int id, int heroLevel, int grade, int starCount)
        {
            var isThere = id != UIIceTowerRecordData.Nobody;
            head.Object.Active = level.Object.Active = stars.Object.Active = isThere;
            frame.SpriteName = ItemData.GetFrameByGradeType(isThere ? grade : PlainGrade);
            if (!isThere)
                return;
            level.Text = heroLevel.ToString(CultureInfo.InvariantCulture);
            if (DatasManager.Instance.GetData<HeroPbData>(id) is { } hero)
                HeroItemUI.DrawHead(head, hero);
            // With three stars, children 0 to 2 are switched on and the rest off. The grid is laid
            // out afterwards because the number of visible stars may have changed.
            foreach (var (place, star) in stars.Object.Children.Index())
                star.Active = place < starCount;
            stars.LayOutLater();
        }
    }
}
