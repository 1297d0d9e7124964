using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The result of a battle. Won: the winners and their guest, and beside them the stars, the best of what was won, and the rest: one page, one press. Lost: four ways to come back stronger. It stays until the scene changes.
/// </summary>
public sealed partial class UITheBattle : GUIBase
{
    /// <summary>Seconds until the takings show, while the stars still land.</summary>
    private const float UntilTakings = 0.4f;

    /// <summary>Nobody has seen what came up a moment ago.</summary>
    private const float UntilSeen = 0.3f;
    private const int Stars = 3, WholeTeam = 3;

    /// <summary>Functions that make heroes stronger.</summary>
    private const int Strengthen = 76, Runes = 44, Calling = 33;

    /// <summary>The veil before winners.</summary>
    private const float BeforeWinners = 0.08f;

    /// <summary>So high is what a missed star asks for.</summary>
    private const float MissedHeight = 100;

    public static UITheBattle? instance;

    public SceneObject head, ResultPanel;
    public UICloseAnAccount closeAnAccount;
    public Picture bg;
    public Sprite mobaBG;
    public Sprite star1_0, star1_1, star1_2;
    public GUISingleButton leaveBtn, fightingBtn, againBtn, goOnBtn, heroBtn, equipBtn, shopBtn, altarBtn;

    private bool isMoba, isWin, showBlur;
    private bool isShowStar = true;
    private SceneNode? sceneNode;

    /// <summary>Whether the whole team was of strength, of agility or of intelligence: what is hard for one of them is hard for all.</summary>
    private static bool IsOfOneKind => SceneBaseManager.instance.Alive() is HeroTeamScene { mCurHero: { Count: >= WholeTeam } team }
        && team.Select(static hero => (hero.CharData as HeroData)?.node?.types).Distinct().Count() == 1;

    internal bool IsWon => isWin;

    /// <summary>What comes below the stars makes room for what a missed one asks for.</summary>
    internal float RoomOfMissed => LacksStar ? MissedHeight : 0;

    internal bool LacksStar => head.Find("Missed")!.Active;

    private Sprite[] EmptyStars => [star1_0, star1_1, star1_2];

    public override UIPanelID GetUIKey() => UIPanelID.UITheBattlePanel;

    /// <summary>Whether lanes were fought over, who won, whether the field stays in the picture, whether there were stars.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        if (uiParams is [bool moba, bool won, ..])
            (isMoba, isWin) = (moba, won);
        if (uiParams is [_, _, bool blur, ..])
            showBlur = blur;
        if (uiParams is [_, _, _, bool stars, ..])
            isShowStar = stars;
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
        if (showBlur)
            bg.Object.Active = false;
        head.Find("StarEmpty")!.Active = isWin && isShowStar && !isMoba;
        heroBtn.onClick = () => GoTo(UIPanelID.UIHeroList);
        equipBtn.onClick = () => GoTo(UIPanelID.EquipDevelop);
        shopBtn.onClick = () => GoTo(UIPanelID.InscriptionAssemblePanel);
        altarBtn.onClick = () => GoTo(UIPanelID.UILottery);
        leaveBtn.onClick = ContinueClick;
        goOnBtn.onClick = GoOn;
        fightingBtn.onClick = againBtn.onClick = OnFightingBtnClick;
        if (isWin)
            mobaBG.Alpha = BeforeWinners;
        if (isWin && !isMoba)
            Admire(BringsPrize);
        if (!isWin)
            ShowWaysOn();
        else if (isMoba)
            CallLater(OnBGClick, 2);
        else
            AwaitTakings();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        shownAt = Time.RealSeconds;
        head.Find(isWin ? "UI_Wins" : "UI_Lose")!.Active = true;
        sceneNode = QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(GameLibrary.dungeonId);
        var advice = ResultPanel.Find("FailedPanel")!;
        advice.Active = !isWin;
        advice.Find("OfOneKind")!.Active = IsOfOneKind;
        advice.Find("Words")!.Active = !IsOfOneKind;
        var lost = !isWin && !isMoba ? (SceneBaseManager.instance.Alive() as HeroTeamScene).Alive() : null;
        var lesson = lost == null ? "" : lost.IsNobodysFall ? lost.Advice : lost.IsLostStanding || lost.IsLostInTheDark ? sceneNode?.bossHint ?? ""
            : lost.Hits >= Often && !IsTooWeak ? string.Format(TI18N.GetLang("RedTold"), lost.Hits) : "";
        var best = advice.Find("Best")!;
        best.Active = false;
        var isOneStep = lesson.Length == 0 && !isWin && ShowBestStep(best);
        if (isOneStep && !best.Active && lost != null && StoryRules.IsStory)
            lesson = HasGuestWon ? sceneNode?.bossHint ?? "" : lost.WhatToTry; // nothing at home would help: that is how it goes
        if (lesson.Length > 0 || isOneStep)
        {
            foreach (var part in new[] { "OfOneKind", "Words", "Grid" })
                advice.Find(part)!.Active = false;
        }

        advice.Find("Lesson")!.Active = lesson.Length > 0;
        if (lesson.Length > 0)
            ShowLesson(advice.Find("Lesson")!, lost!, lesson);
        else
            TellIdea(advice.Find("Idea")!);
        var fell = lost == null ? "" : lesson.Length == 0 ? lost.Advice : lost.IsNobodysFall ? "" : lost.Fall;
        advice.Find("Fell")!.GetComponent<Label>()!.Text = fell;
        if (fell.Length > 0 || lesson.Length > 0)
            ShowWinner(isAlone: lesson.Length == 0 && !best.Active && !advice.Find("Grid")!.Active);
        Control.HideGUI(UIPanelID.UIFubenTaskDialogue);
        if (sceneNode != null && !isMoba)
            TellPublisher(sceneNode.SceneName);
        if (isWin && !isMoba && !isShowStar)
            ShowDeed();
        if (!isWin || isMoba || sceneNode == null || !isShowStar)
            return;
        ShowMissed(sceneNode);
        StartRoutine(LightStars());
    }

    /// <summary>The picture belongs to the winners and their guest; who has something to tell beside them asks for room.</summary>
    private void Admire(bool hasPrize) =>
        ThirdCamera.instance.Alive()?.Admire(hasPrize, isShowStar && GameLibrary.star.Take(Stars).Any(static star => star != 1), !UICloseAnAccount.IsBrief);

    /// <summary>Who has beaten the player says how near it was, and their bar shows it.</summary>
    private void ShowWinner(bool isAlone)
    {
        const float intoMiddle = 110, much = 0.66f, little = 0.33f;
        if (isWin || isMoba || !StoryRules.IsStory || SceneBaseManager.instance.Alive()?.enemy.Find(static foe => foe.Alive() is { isDie: false, state: Modestatus.Boss }) is not { } winner)
            return;
        var (view, left) = (head.Find("UI_Lose/Winner")!, winner.hpPercent);
        view.Active = true;
        if (isAlone)
            view.LocalPosition -= Vector3.UnitY * intoMiddle;
        var face = view.Find<Sprite>("Face");
        (face.Atlas, face.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), winner.CharData?.attrNode?.icon_name ?? "");
        view.Find<Label>("Words/Label").Text = TI18N.GetLang(left > much ? "WinnerFresh" : left > little ? "WinnerHalf" : "WinnerSpent");
        view.Find<Slider>("Left").Value = left;
        view.Find<Label>("Share").Text = $"{Math.Max(1, (int)MathF.Round(left * 100))}%";
    }

    private static bool HasGuestWon => SceneBaseManager.instance.Alive()?.enemy.Exists(static foe => foe.Alive() is { isDie: false, state: Modestatus.Boss }) == true;

    /// <summary>A friend says what to try: one who was there, if there was one.</summary>
    private static void ShowLesson(SceneObject view, HeroTeamScene lost, string words)
    {
        view.Find("Words/Label")!.GetComponent<Label>()!.Text = words;
        if (lost.Adviser?.heroSkin is { } skin && view.Find("Face")!.GetComponent<Sprite>() is { } face)
            (face.Atlas, face.SpriteName) = (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
    }

    private void ShowDeed()
    {
        if (SceneBaseManager.instance.Alive()?.Deed is not (var icon, var words))
            return;
        var deed = head.Find("Deed")!;
        deed.Active = true;
        deed.Find("Icon")!.GetComponent<Sprite>()!.SpriteName = icon;
        deed.Find("Plate")!.Active = words.Length > 0;
        deed.Find("Plate/Label")!.GetComponent<Label>()!.Text = words;
    }

    /// <summary>What to do next time, by how much it was missed, and the way there: of two missed stars first the one that only a hand wins.</summary>
    private void ShowMissed(SceneNode level)
    {
        var i = Array.FindLastIndex(GameLibrary.star, static star => star != 1);
        if (i < 0)
            return;
        var missed = head.Find("Missed")!;
        missed.Active = true;
        missed.Find("Label")!.GetComponent<Label>()!.Text = HeroTeamScene.Asks(level, i);
        var other = Array.FindIndex(GameLibrary.star, static star => star != 1);
        var (count, also) = (missed.Find("Count")!, missed.Find("Also")!);
        (count.Active, also.Active) = (other == i, other != i);
        count.GetComponent<Label>()!.Text = GameLibrary.starCounts.ElementAtOrDefault(i) ?? "";
        also.Find("Label")!.GetComponent<Label>()!.Text = $"{HeroTeamScene.Asks(level, other)}  [F0C878]{GameLibrary.starCounts.ElementAtOrDefault(other)}[-]";
        missed.Find("Again")!.GetComponent<GUISingleButton>()!.onClick = OnFightingBtnClick;
    }

    /// <summary>What the last star would bring stands beside the way there, and stays. False where that is taken: two were missed.</summary>
    internal bool PromiseForStar(string words)
    {
        var missed = head.Find("Missed")!;
        if (!missed.Active || missed.Find("Also")!.Active)
            return false;
        missed.Find("Count")!.GetComponent<Label>()!.Text = words; // what it asks for stands above it
        return true;
    }

    /// <summary>While one chooses among what was won, a missed star stands below that.</summary>
    internal void PutMissed(bool below)
    {
        const float by = 436;
        head.Find("Missed")!.LocalPosition -= Vector3.UnitY * (below ? by : -by);
        closeAnAccount.line.Active = !(below && LacksStar); // gold has the same place
    }

    /// <summary>One after the other; who missed one doesn't wait for it.</summary>
    private IEnumerator LightStars()
    {
        isCounting = true;
        yield return Look(0.5f);
        for (var i = 0; i < Stars; i++)
        {
            if (GameLibrary.star.ElementAtOrDefault(i) != 1)
                continue;
            head.Find($"StarEmpty/UI_JieSuan_Star_0{i}")!.Active = true;
            yield return Look(0.3f);
            AudioController.Instance.PlayUISound("star-lands", false, true);
            var star = head.Find($"StarEmpty/Star_{i}")!;
            star.Active = true;
            star.Find<Label>("For").Text = HeroTeamScene.Asks(sceneNode!, i);
            EmptyStars[i].Object.Active = false;
        }

        if (GameLibrary.star.Take(Stars).Any(static star => star != 1))
            FightSounds.Say("star-lost");
        yield return Wait.Seconds(UntilSeen);
        (isCounting, wholeAt) = (false, Time.RealSeconds);
    }

    private IEnumerator Look(float seconds)
    {
        for (var left = seconds; left > 0 && !isWhole; left -= Time.Delta)
            yield return null;
    }

    /// <summary>What the level is about was told before one went in. Now it says more; but who has lost to a boss hears when to strike, unless the first line has told them already what to do.</summary>
    private void TellIdea(SceneObject idea)
    {
        var isTold = !isWin && StoryRules.IsStory && SceneBaseManager.instance.Alive() is HeroTeamScene { HasLesson: true };
        var words = isMoba || isTold ? null : !isWin && HasGuestWon ? TI18N.GetLang("BossTenderTip") : sceneNode?.bossHint;
        idea.Active = !string.IsNullOrEmpty(words);
        idea.GetComponent<Label>()!.Text = words ?? "";
    }

    /// <summary>Who presses so soon hasn't read the page: they want to go on.</summary>
    private const float UntilRead = 2;

    /// <summary>A press so soon was meant for the last words of the talk.</summary>
    private const float UntilMeant = 1.2f;
    private float shownAt;

    /// <summary>The stars come one by one; the player has pressed meanwhile.</summary>
    private bool isCounting, isWhole;

    /// <summary>Since when all of it is there, and for how long nobody can have looked at it.</summary>
    private float wholeAt;
    private const float UntilLookedAt = 0.4f;

    /// <summary>Whoever presses before all stars are there, perhaps on through the talk, has them at once, and hasn't left; nor has who presses right after that.</summary>
    private void GoOn()
    {
        if (isCounting)
            isWhole = true;
        else if (Time.RealSeconds > wholeAt + UntilLookedAt)
            OnBGClick();
    }

    /// <summary>Stars and takings are one page. Who presses before it is whole sees all of it at once, and goes on with the next press.</summary>
    private void AwaitTakings()
    {
        CallLater(ShowCloseAnAccount, UntilTakings);
        Notices.Of(mobaBG.Object).Click = _ =>
        {
            if (GameLibrary.receiveGoods is null) // the server hasn't told yet
                return;
            isWhole = true;
            ShowCloseAnAccount();
        };
    }

    private void ShowCloseAnAccount()
    {
        CancelCalls(ShowCloseAnAccount);
        Notices.Of(mobaBG.Object).Click = null;
        long[] won = [.. GameLibrary.receiveGoods?.Keys ?? Enumerable.Empty<long>()];
        closeAnAccount.Object.Active = true;
        ShowTime(Object.Find("Time")!);
        AudioController.Instance.PlayUISound("reward", false, true);
        CallLater(() =>
        {
            ShowNewLevel();
            if (ShowFinds(ShowMore))
                return;
            ShowPrize(won);
            ShowWayOn();
        }, UntilSeen);
    }

    /// <summary>Something will lie beside the winners: they make room for it before it comes.</summary>
    private partial bool BringsPrize { get; }

    /// <summary>The player has risen a level: what that brings.</summary>
    private partial void ShowNewLevel();

    /// <summary>What else was worth the fight.</summary>
    private partial void ShowPrize(IEnumerable<long> won);

    /// <summary>Whoever was struck so often on marked ground has lost by that, and no gear would have helped.</summary>
    private const int Often = 3;

    /// <summary>The level asks for much more than the team has.</summary>
    private partial bool IsTooWeak { get; }

    /// <summary>Shows the one step that helps most, or nothing when there is none. False for players who choose among all ways.</summary>
    private partial bool ShowBestStep(SceneObject card);

    /// <summary>How fast it was, where that is kept.</summary>
    private partial void ShowTime(SceneObject plate);

    /// <summary>Lost: home, or once more. A click beside the buttons isn't a wish; the key that leads back is.</summary>
    private void ShowWaysOn()
    {
        leaveBtn.Object.Active = fightingBtn.Object.Active = true;
        // Only what is open can help.
        (equipBtn.Object.Active, shopBtn.Object.Active, altarBtn.Object.Active) = (CityWays.IsOpen(Strengthen), CityWays.IsOpen(Runes), CityWays.IsOpen(Calling));
        heroBtn.Object.Parent?.GetComponent<Layout>()?.LayOut();
        Notices.Of(mobaBG.Object).Click = _ =>
        {
            if (Time.RealSeconds > shownAt + UntilMeant && Input.WentDown(Key.Escape))
                OnBGClick();
        };
    }

    private void TellPublisher(string level)
    {
        if (isWin)
            SDKMgr.Instance.Alive()?.FinishLevel(level);
        else
            SDKMgr.Instance.Alive()?.FailLevel(level);
    }

    /// <summary>Won: a press anywhere goes on; the button is for who looks for one. Until then the page waits.</summary>
    private void ShowWayOn()
    {
        goOnBtn.Object.Active = true;
        Notices.Of(mobaBG.Object).Click = _ => GoOn();
    }
}
