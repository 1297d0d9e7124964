/*
 * Lets the player arrange heroes for the arena's defence or challenge, as source decides, and
 * stores the result with the server. On showing, the base class calls LoadLineUp, LayOut and
 * Refresh in turn; the first sets the formation in FormationModule and reads its seats. An index
 * into seats is also the index of the hero in heroPlayList, of the slot and of the figure, so a
 * change of formation has to renew seats before anything is drawn. Refresh copies the heroes into
 * FormationModule by point, and Store hands that map to the saved team.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The line-up of the arena: heroes stand in a formation, whose seats may ask for a class and give something to whoever fits
/// them.
/// </summary>
public sealed class NewUIEmbattle : LineUpPanel
{
    private const int Defend = 100617;
    private const int Challenge = 100616;
    private const int DefendNumber = 2;
    private const int ChallengeNumber = 8;
    private const float SlotStep = 94;
    private const float FirstSlot = 276;
    private const float GroupGap = 16;

    /// <summary>Paces between neighbouring points, and how far the rows are from each other.</summary>
    private const float PointStep = 0.56f;
    private const float FrontRow = -0.6f;
    private const float BackRow = 1;

    public static NewUIEmbattle? instance;
    public static OpenSourceType sourceType = OpenSourceType.City;

    /// <summary>Told when the player has confirmed.</summary>
    [NotContent] public Action<bool>? OnConfirm;

    public Label formationBtn, curFormationName, curFormationDes;
    public SceneObject FormationTypeItemObject;
    public Grid FormationTypeItemRoot;

    /// <summary>
    /// Survives hiding, unlike the static sourceType, and stays as it is when the panel is opened
    /// without a source.
    /// </summary>
    private OpenSourceType source = OpenSourceType.ArenaDefen;

    /// <summary>The formation's seats, as their slots lie from left to right: the back row, the front row, who hides.</summary>
    private FormationPointInfo[] seats = [];

    /// <summary>
    /// Zero until TakeSeats has run.
    /// </summary>
    protected override int PlaceCount => seats.Length;

    /// <summary>
    /// Every other source counts as a challenge, for the texts, the saved team and the server's
    /// number alike.
    /// </summary>
    private bool IsDefence => source == OpenSourceType.ArenaDefen;

    /// <summary>
    /// The kept team itself: LoadLineUp reads it and Store changes it in place.
    /// </summary>
    private TeamInfo Saved => IsDefence ? Global.ArenaDefenTeamInfo : Global.ArenaChallengeTeamInfo;

    public override UIPanelID GetUIKey() => UIPanelID.NewUIEmbattle;

    /// <summary>Takes another formation; heroes keep the number of their place.</summary>
    public void SetFormationType(long type)
    {
        if (type == FormationModule.formationTypeId)
            return;
        // Has to be gathered before TakeSeats, which replaces seats and empties heroPlayList. A
        // hero at pointIndex 2 goes to whichever new seat has pointIndex 2, even in another row;
        // if the new formation has no such number, the hero drops out.
        var byNumber = seats.Index().ToDictionary(static seat => seat.Item.pointIndex, seat => heroPlayList[seat.Index]);
        FormationModule.SetFormationType(type);
        TakeSeats();
        for (var i = 0; i < seats.Length; i++)
            heroPlayList[i] = byNumber.GetValueOrDefault(seats[i].pointIndex);
        LayOut();
        Refresh(isCounting: true);
    }

    /// <summary>What the line-up is for.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        sourceType = source = SourceOf(uiParams, source);
        base.SetUI(uiParams);
    }

    protected override void OnLoad()
    {
        instance = this;
        base.OnLoad();
    }

    protected override void Init()
    {
        base.Init();
        backBtn.onClick = () => Close(isConfirmed: false);
        ConfirmBtn.onClick = () => Close(isConfirmed: true);
        // Paired with the removal in OnDoDestroy; without that the event manager would go on
        // calling a destroyed panel.
        EventManager.Instance.AddListener<Event_FormationTypeChanged>(OnFormationTypeChanged);
        // Only formations that list the current source among their uses can be picked.
        foreach (var type in FormationModule.GetFormationTypeDatas().Where(type => type.useages.Contains(source)))
        {
            var item = FormationTypeItemObject.Copy();
            item.SetParent(FormationTypeItemRoot.Object, Keep.Nothing);
            item.Active = true;
            item.GetComponent<UIFormationTypeItem>()!.Data = type;
        }

        FormationTypeItemRoot.LayOut();
    }

    protected override void ShowHandler()
    {
        // HideHandler has put the static back to City, so it is restored before the base class
        // loads and draws the line-up.
        sourceType = source;
        base.ShowHandler();
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        sourceType = OpenSourceType.City;
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        FormationModule.Clear();
    }

    protected override void OnDoDestroy()
    {
        EventManager.Instance.RemoveListener<Event_FormationTypeChanged>(OnFormationTypeChanged);
        base.OnDoDestroy();
    }

    protected override void LoadLineUp()
    {
        // The formation comes first, since TakeSeats reads the current one. An id of 0 means that
        // none was saved, and First stands in. Saved heroes are found by indexAtFormationPoints,
        // not by the pointIndex that a change of formation goes by.
        FormationModule.SetFormationType(Saved.formationId == 0 ? FormationModule.First : Saved.formationId);
        TakeSeats();
        for (var i = 0; i < seats.Length; i++)
            heroPlayList[i] = Player.GetHeroDataByID(Saved.standPoint.GetValueOrDefault(seats[i].indexAtFormationPoints));
    }

    protected override void LayOut()
    {
        var type = FormationModule.curFormationTypeData!;
        foreach (var item in FormationTypeItemRoot.Object.GetComponentsBelow<UIFormationTypeItem>())
            item.DoSetSelected(item.Data == type);
        formationBtn.Text = FerrowUtil.GetLanguageConfigValue(IsDefence ? "UI_ZX_019" : "UI_ZX_001");
        (curFormationName.Text, curFormationDes.Text) = (type.name, type.briefDescription);
        ConfirmBtn.text = TI18N.GetLang(IsDefence ? Defend : Challenge);

        var (back, front) = (CountOf(FormationPosType.FPT_Back), CountOf(FormationPosType.FPT_Front));
        // Relies on the order of TakeSeats: each row's end widens the gap once. With two seats
        // behind, three in front and one hidden, the slots lie at 276, 370, then 480, 574, 668,
        // then 778.
        PlaceSlots([.. seats.Select((seat, i) =>
            FirstSlot + i * SlotStep + (i >= back ? GroupGap : 0) + (i >= back + front ? GroupGap : 0))]);
        // Each heading spans its row from the first place up to, but not including, the end; with
        // two behind and three in front that is 0 to 2, 2 to 5 and 5 to 6.
        Head(later, 0, back, type.positionTypeName[0]);
        Head(before, back, back + front, type.positionTypeName[1]);
        Head(behind, back + front, seats.Length, type.positionTypeName[2]);
        PlaceFigures(new LineUpStage(new(0.62f, 3.75f, -9), 20, 26,
            [.. seats.Select(static seat => StandOf(seat.indexAtFormationPoints))]), 0.62f);
    }

    protected override void MarkSlot(FormationHeroIconItem slot, int place)
    {
        // A seat without a need is shown as open to All; whether it matches is asked for the hero
        // now at this place, who may be null.
        slot.pointIndex = seats[place].indexAtFormationPoints;
        slot.ShowNeed(seats[place].Needs ?? HeroDescribe.All, FormationUtil.IsMatchFormationPointCondition(
            FormationModule.curFormationTypeData!, seats[place].indexAtFormationPoints, heroPlayList[place]));
    }

    protected override void Refresh(bool isCounting)
    {
        // Copied before the base class refreshes, so that the module already has the new heroes.
        // Empty seats write null, which takes out whoever stood there.
        for (var i = 0; i < seats.Length; i++)
            FormationModule.formationUserPlayerInfo[seats[i].indexAtFormationPoints] = heroPlayList[i];
        base.Refresh(isCounting);
    }

    /// <summary>The front row fills first.</summary>
    protected override int FreePlace()
    {
        // The module answers with a point, which is turned into a place here; -1 when no seat has
        // that point.
        var point = FormationModule.GetPointIndexStandable();
        return Array.FindIndex(seats, seat => seat.indexAtFormationPoints == point);
    }

    /// <summary>
    /// Front places keep 0 to 5, back places become 6 to 11, and the rest get 12. So the front
    /// comes before the back, although its slots lie further right.
    /// </summary>
    protected override int OrderOf(int place) => FormationUtil.RowOf(seats[place].indexAtFormationPoints) switch
    {
        FormationPosType.FPT_Front => place,
        FormationPosType.FPT_Back => place + LineUps.Places,
        _ => 2 * LineUps.Places,
    };

    /// <summary>Whom a seat asks for gets more there than anybody else.</summary>
    protected override int FitOf(HeroData hero, int place) =>
        (seats[place].Needs is { } needed && FormationUtil.HeroIsType(hero, needed) ? LineUps.Places * 2 : 0)
        + FitOfRow(hero, FormationUtil.RowOf(seats[place].indexAtFormationPoints) == FormationPosType.FPT_Front);

    protected override bool CanGo() => Array.Exists(heroPlayList, static hero => hero != null);

    /// <summary>
    /// Each row is centred on its middle point, _3 or _8: two points further is 1.12 to the side,
    /// one point before is -0.56. Whoever is in neither row has a fixed stand and turn.
    /// </summary>
    private static (float X, float Z, float Turn) StandOf(FormationPointIndex point) => FormationUtil.RowOf(point) switch
    {
        FormationPosType.FPT_Front => ((point - FormationPointIndex._3) * PointStep, FrontRow, 180),
        FormationPosType.FPT_Back => ((point - FormationPointIndex._8) * PointStep, BackRow, 180),
        _ => (1.85f, 0.3f, 215),
    };

    private int CountOf(FormationPosType row) =>
        FormationUtil.GetFormationPosTypePointCount(FormationModule.curFormationTypeData!, row);

    private void TakeSeats()
    {
        // LayOut takes its row borders from this order: back, front, then the rest, each by point.
        seats = [.. FormationModule.curFormationTypeData!.pointInfo.Values
            .OrderBy(static seat => FormationUtil.RowOf(seat.indexAtFormationPoints) switch
            {
                FormationPosType.FPT_Back => 0,
                FormationPosType.FPT_Front => 1,
                _ => 2,
            }).ThenBy(static seat => seat.indexAtFormationPoints)];
        // A new, empty line-up of six, however many seats there are; callers fill it again. The
        // drag handlers read the field when they are asked, so they see the new array.
        heroPlayList = new HeroData?[LineUps.Places];
    }

    private void OnFormationTypeChanged(Event_FormationTypeChanged changed) => SetFormationType(changed.typeId);

    /// <summary>Going back keeps the line-up, too. The arena goes on from a challenge; a defence is done.</summary>
    private void Close(bool isConfirmed)
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.EmbattleCli, true);
        // An empty line-up is never stored: going back just closes, while confirming does nothing
        // and leaves the panel open.
        if (CanGo())
            Store();
        else if (isConfirmed)
            return;
        if (isConfirmed)
            OnConfirm?.Invoke(true);
        // Stays open only after a confirmed challenge that somebody listens to; without a listener
        // it closes here.
        if (!isConfirmed || IsDefence || OnConfirm == null)
            Control.HideGUI(GetUIKey());
    }

    private void Store()
    {
        // Taken before Reset changes the team, so that a refusal by the server can put both back.
        var (team, type, former) = (Saved, Saved.formationId, Saved.standPoint);
        team.Reset(FormationModule.formationTypeId, FormationModule.formationUserPlayerInfo);
        var heroes = new long[LineUps.Places];
        // Goes by pointIndex, which must lie within 0 to 5; empty or missing points send 0. Send
        // counts from 1, so pointIndex 2 arrives under "3".
        for (var i = 0; i < seats.Length; i++)
            heroes[seats[i].pointIndex] = heroPlayList[i]?.id ?? 0;
        // The team also tells LineUps which pending changes belong together, so defence and
        // challenge are undone separately.
        LineUps.Send(IsDefence ? DefendNumber : ChallengeNumber, heroes, team,
            () => (team.formationId, team.standPoint) = (type, former));
    }
}
