using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

// Who will fight, and how good their chances are.
public sealed partial class UISceneEntry
{
    private const int LineUpPlaces = 6;
    private const int FewPlaces = 4;
    private const int AtOnce = 3;
    private const int FirstLockFunction = 83;
    private const int ForWomen = 2;
    private const int GoodAdvice = 67, LevelPage = 1;

    /// <summary>What the level asks for, as a share of what the team has: up to here it is easy, promising, equal.</summary>
    private const float Easy = 0.8f, Promising = 0.96f, Equal = 1.2f;

    private static readonly string[] Verdicts = ["UI_DB_001", "ChancesPromising", "UI_DB_002", "UI_DB_003"];

    /// <summary>Where not all blows are felt, a line-up that does so much less than the best one is put together anew.</summary>
    private const float Close = 0.8f;

    private const float MarkSeconds = 0.8f;

    /// <summary>How somebody new comes to their place, and a button to its own.</summary>
    private const float StepsIn = 2.2f, StepsUp = 0.6f, StepSeconds = 0.35f, UntilStep = 0.5f;

    /// <summary>Who grows doesn't cover who stands beside them.</summary>
    private const float Swells = 1.15f;

    public Label said;

    /// <summary>What one fights for, below it.</summary>
    public PrizeAhead prize;

    /// <summary>What the heroes' power is for: how much the level asks for.</summary>
    public Label LaPower;

    /// <summary>What growing has done for the team.</summary>
    public Label LaGrowth;

    public Sprite chancesScale, chancesGained;
    public SceneObject chancesMark;

    /// <summary>The team's power when the level's page was first seen, or last left for the fight, and when it was last seen: who comes back stronger sees what they gained.</summary>
    private static (int Level, float First, float Last) seenPower;

    /// <summary>Once is enough: what is still to be had then brings nothing.</summary>
    private bool isGrowing, hasGrown, growsOnArrival;

    /// <summary>What that does in a fight.</summary>
    private string gained = "";

    private const float UntilGrown = 1.2f, LongestGrowth = 6;

    /// <summary>While the team's power runs up, levels are so much larger.</summary>
    private const float LargeLevel = 2.2f, LevelSeconds = 0.75f;

    /// <summary>The levels with which the heroes came here, by their place.</summary>
    private int[] levelsBefore = [];

    /// <summary>Levels in which heroes can be called: three fight, three wait.</summary>
    private static readonly int[] KindsForSix = [1, 3, 4, 5, 6, 8, 9, 10, 11, 12];

    /// <summary>The heroes who will go, by their place.</summary>
    private HeroData?[] Team => type switch
    {
        OpenSourceType.actGold => Global.actGold,
        OpenSourceType.actExpe => Global.actExpe,
        OpenSourceType.actPower => Global.actPower,
        OpenSourceType.actAgile => Global.actAgile,
        OpenSourceType.actIntel => Global.actIntel,
        _ => CheckSixPeople() ? Global.miniFightTeam : Global.playHeroList,
    };

    /// <summary>Those who could go.</summary>
    private IReadOnlyList<HeroData> Candidates =>
        (type == OpenSourceType.actPower ? Player.GetHeroListByGender(ForWomen) : Player.herodataList) ?? [];

    public bool CheckSixPeople() => scene is { Type: >= 1 and <= 8 } level && KindsForSix.Contains(level.game_type);

    /// <summary>Opens the line-up.</summary>
    public void OnLineupBtnClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.Level_EmbattleCli, true);
        Global.openSceenID = scene?.SceneId ?? 0;
        CityWays.Open(UIPanelID.UIEmbattle, type, CheckSixPeople());
    }

    private static bool IsThere(HeroData? hero) => hero is { id: not 0 };

    /// <summary>They have joined on the way.</summary>
    private static bool IsNew(HeroData? hero) => hero != null && HeroArrivals.Unmet.Contains(hero.id);

    /// <summary>
    /// Roads to supplies begin with one hero. Nobody is sent there alone who has a team, nor with heroes whose blows nothing there feels;
    /// whoever the player leads can do something, and those who have joined since take the free places.
    /// </summary>
    private void PrepareTeam()
    {
        if (IsStory)
            LineUps.FillOnce();
        if (type is < OpenSourceType.actGold or > OpenSourceType.actIntel || LineUpUse.Of(type, LineUpKind.Three).Saved?.Invoke() is not { } saved)
            return;
        var (team, useful, open) = (Team, Array.FindIndex(Team, Helps), saved.Length - GameLibrary.GetEmbattleLockNum());
        var isInVain = team.Take(AtOnce).Any(hero => IsThere(hero) && !Helps(hero)) && Worth(team) < Close * Worth(Best());
        var isTeam = team.Count(IsThere) > 1 && !isInVain;
        if (isTeam && useful <= 0 && !HasPlusIconActive())
            return;
        IEnumerable<HeroData?> next = isTeam ? [.. team.Where(IsThere).OrderByDescending(Helps), .. Best().Where(hero => !Array.Exists(team, there => there?.id == hero!.id))]
            : type is OpenSourceType.actGold or OpenSourceType.actExpe ? Global.miniFightTeam
            : Best();
        var chosen = next.Take(isTeam ? Math.Max(open, team.Count(IsThere)) : saved.Length).ToArray();
        Array.Clear(saved);
        foreach (var (place, hero) in chosen.Index())
            saved[place] = (int)(hero?.id ?? 0);

        IEnumerable<HeroData?> Best() => Candidates.OrderByDescending(Brings).ThenBy(static hero => hero, new HeroDataComparer()).Take<HeroData?>(open).OrderByDescending(Helps);

        float Worth(IEnumerable<HeroData?> heroes) => heroes.Take(AtOnce).Sum(Brings);

        float Brings(HeroData? hero) => !IsThere(hero) ? 0 : LineUps.ShareOf(type, hero!) * (Player.GetHeroDataByID(hero!.id)?.fc ?? hero.fc);

        bool Helps(HeroData? hero) => IsThere(hero) && LineUps.Reaches(type, hero!);
    }

    /// <summary>
    /// The story has the best place on the card of a new level. One thought: whoever has hurried here wants to go on. They see who has joined meanwhile.
    /// </summary>
    private void ShowStory()
    {
        (said.Object.Parent!.Active, introduceLabel.Object.Active) = (IsPlain, !IsPlain);
        if (!IsPlain)
        {
            prize.Object.Active = false;
            return;
        }

        prize.Show(scene);
        if (!prize.TellsTime && BestTimes.Of(scene!.SceneId) is { Length: > 0 } time && scene.star_parameter2 is [(double)StarKind.Time, ..] && StarsOf(scene)?.ElementAtOrDefault(1) > 0)
            WdStarConditions[1].RefreshUI(time, true); // who has been fast enough has a neighbour to beat
        said.Text = introduceLabel.Text;
        foreach (var place in itemHeroPlay)
        {
            if (IsNew(place.heroData) && place.Object.GetComponent<GrowTween>() == null)
                StepIn(place.Object, UntilStep);
        }
    }

    private static void StepIn(SceneObject thing, float delay, float from = StepsIn)
    {
        var step = thing.GetOrAddComponent<GrowTween>();
        (step.From, step.Seconds, step.Delay, step.Curve) = (Vector3.One * from, StepSeconds, delay, new Curve());
        step.Replay();
    }

    private void ShowTeam()
    {
        var (isSix, team) = (CheckSixPeople(), Team);
        var power = 0f;
        for (var i = 0; i < itemHeroPlay.Length; i++)
        {
            var place = itemHeroPlay[i];
            var hero = team.ElementAtOrDefault(i);
            place.Object.Active = isSix || i < FewPlaces;
            ShowLock(place, i - (isSix ? AtOnce : 1));
            place.RefreshUI(hero, false);
            if (IsThere(hero))
            {
                hero!.fc = Player.GetHeroDataByID(hero.id)?.fc ?? hero.fc;
                power += LineUps.ShareOf(type, hero) * hero.fc;
            }

            if (isSix || scene!.game_type == 2)
                place.ChangeSubscript(true, true, i < (isSix ? AtOnce : 1));
            else
                place.ChangeSubscript(false, i == 0, i < AtOnce);
        }

        gridHeroPlay.LayOut();
        ShowChances(power);
        ShowPluses(team);
        LaWaits.Text = !IsPlain && isSix && type == OpenSourceType.Dungeons && !HasPlusIconActive() ? WhoWaits()
            : IsPlain && team.FirstOrDefault(IsNew) is { } joins ? string.Format(TI18N.GetLang("HeroJoins"), joins.node?.name()) : "";
        if (IsPlain)
            LeaveOut();
    }

    /// <summary>All open places are taken, and somebody is left: says from which level on they can come along, too.</summary>
    private static string WhoWaits() => LineUps.FirstWaiting is { node: { } row } hero ? LineUps.WaitsUntil(hero.id, row.name()) : "";

    /// <summary>Places beyond the first open one by one.</summary>
    private static void ShowLock(FormationHeroIconItem place, int number)
    {
        var function = FirstLockFunction + number;
        var isLocked = number >= AtOnce || (number >= 0 && !CityWays.IsOpen(function));
        place.SetLock(isLocked);
        if (isLocked && number < AtOnce && place.lockLabel != null)
            place.lockLabel.Text = CityWays.OpensAt(function);
    }

    private void ShowChances(float power)
    {
        LaFightCompare.Text = FerrowUtil.GetLanguageConfigValue("UI_DB_004");
        btnStronger.text = FerrowUtil.GetLanguageConfigValue("UI_DB_005");
        var ratio = power > 0 ? scene!.fighting_capacity / power : float.PositiveInfinity;
        var verdict = ratio <= Easy ? 0 : ratio <= Promising ? 1 : ratio <= Equal ? 2 : 3;
        LaFightCompareResult.Text = TI18N.GetLang(Verdicts[verdict]);
        LaFightCompareResult.Colour = fightCompareResultColor[verdict];

        // Who is new is only led to what there is.
        btnStronger.Object.Active = verdict > 0 && (!UI_Setting.IsQuiet || NextStep.Find().Kind != NextStep.Kind.None);
        ShowOnScale(power);
        LaPower.Object.Active = UI_Setting.IsQuiet && scene!.fighting_capacity > 0;
        LaPower.Text = string.Format(TI18N.GetLang("PowerWanted"), FerrowUtil.Amount((long)power), FerrowUtil.Amount((long)MathF.Ceiling(scene!.fighting_capacity / Easy)));
    }

    /// <summary>Whoever has grown since they first stood here sees the mark move, and how far it has come.</summary>
    private void ShowOnScale(float power)
    {
        var isNew = seenPower.Level != scene!.SceneId;
        var first = isNew ? power : seenPower.First;
        var place = new Vector3(OnScale(power), chancesMark.LocalPosition.Y, 0);
        var from = isNew ? place : chancesMark.GetComponent<MoveTween>() == null ? place with { X = OnScale(seenPower.Last) } : chancesMark.LocalPosition;
        var way = chancesMark.GetOrAddComponent<MoveTween>();
        (way.From, way.To, way.Seconds) = (from, place, MarkSeconds);
        way.Replay();
        seenPower = (scene.SceneId, first, power);

        chancesGained.Object.Active = first > 0 && power > first;
        chancesGained.Width = Math.Max(1, place.X - OnScale(first));
        chancesGained.Object.LocalPosition = chancesGained.Object.LocalPosition with { X = (place.X + OnScale(first)) / 2 };
    }

    /// <summary>Slim, even and good chances are equal thirds of the scale.</summary>
    private float OnScale(float power)
    {
        const float third = 1 / Easy - 1 / Equal, start = 1 / Equal - third;
        var share = power > 0 ? power / scene!.fighting_capacity : 0;
        return (Math.Clamp((share - start) / (3 * third), 0.02f, 0.98f) - 0.5f) * chancesScale.Width;
    }

    /// <summary>Free places show a plus while somebody could take them.</summary>
    private void ShowPluses(HeroData?[] team)
    {
        var hasMore = Candidates.Count > team.Count(IsThere);
        for (var i = 0; i < itemHeroPlay.Length; i++)
        {
            itemHeroPlay[i].SetPlus(hasMore && !IsThere(team.ElementAtOrDefault(i)));
            itemHeroPlay[i].OnClickFormationHeroIconItem = _ => OnLineupBtnClick();
        }
    }

    /// <summary>An open place is free although somebody could take it.</summary>
    private bool HasPlusIconActive()
    {
        var places = (CheckSixPeople() ? LineUpPlaces : FewPlaces) - GameLibrary.GetEmbattleLockNum();
        var there = Team.Take(places).Count(IsThere);
        return there < places && there < Candidates.Count;
    }

    /// <summary>Before there is advice to choose from, the way leads straight to what helps most; with nothing left to do, to the hero who leads.</summary>
    private void OnStrongerClick()
    {
        if (CityWays.IsOpen(GoodAdvice))
            UIPlayerPromotePanelMgr.Instance.SendInfo(isLed: true);
        else if (NextStep.Find() is { Hero: { } hero } next)
            NextStep.Go(next.Kind, hero, comesBack: true);
        else
            UI_HeroDetaill.OpenLead(LevelPage);
    }

    /// <summary>There is something with which the team would fight better: what a new level has promised is done, also where one hardly notices it.</summary>
    private bool CanGrow => IsPlain && !hasGrown && NextStep.FindAtOnce().Hero != null;

    private long TeamPower => (long)Team.Where(IsThere).Sum(static hero => Player.GetHeroDataByID(hero!.id)?.fc ?? hero.fc);

    /// <summary>In the first evenings nothing is to be chosen there: whoever sets off grows first, sees what has come of it, and goes.</summary>
    private bool GrowFirst()
    {
        if (isGrowing)
            return true;
        var power = TeamPower;
        if (!CanGrow)
            return false;
        var gain = new TeamGrowth().Gain;
        gained = Team.Where(IsThere).ToArray() is [{ } alone] ? gain.Tell(alone) : gain.IsFelt ? string.Format(TI18N.GetLang("TeamGrown"), gain.TellBoth()) : "";
        if (!NextStep.TakeAll(() => OnGrown(power)))
            return false;
        (isGrowing, hasGrown, levelsBefore) = (true, true, [.. itemHeroPlay.Select(static place => place.heroData?.lvl ?? 0)]);
        ShowWaysOn(false);
        CallLater(GiveUpGrowing, LongestGrowth);
        return true;
    }

    /// <summary>Whom the story has led here sees the team grow while they read, and not between their press and the fight.</summary>
    private void GrowOnArrival()
    {
        growsOnArrival = !isBegun && GrowFirst();
        if (!isGrowing)
            ShowWaysOn(true);
    }

    /// <summary>Something keeps them back: whoever presses now sets off as they are.</summary>
    private void GiveUpGrowing()
    {
        isGrowing = false;
        ShowTeam();
        ShowWaysOn(true);
    }

    /// <summary>Levels run up to what they are now, where one looks anyway, and beside them stands what that does. Whoever has set off already reads it on the way.</summary>
    private void OnGrown(long before)
    {
        isGrowing = false;
        CancelCalls(GiveUpGrowing);
        if (this == null || instance != this)
            return;
        ShowTeam();
        if (growsOnArrival)
            ShowWaysOn(true);
        var words = TeamPower > before ? gained : "";
        if (isBegun)
            UI_Loading.News = words;
        if (isBegun || words.Length == 0)
        {
            if (!growsOnArrival)
                CallLater(OnBattleBtnClick, 0);
            return;
        }

        AudioController.Instance.PlayUISound("level-up", false, true);
        if (LaWaits.Text.Length == 0) // else somebody new is named there
        {
            LaGrowth.Text = words;
            StepIn(LaGrowth.Object, 0, StepsUp);
        }

        foreach (var (place, level) in itemHeroPlay.Zip(levelsBefore))
        {
            if (place.heroData is not { } hero)
                continue;
            StepIn(place.Object, 0, Swells);
            if (hero.lvl == level)
                continue;
            CountUp.Show(place.lvlLabel, level, isCounting: false);
            CountUp.Show(place.lvlLabel, hero.lvl, isCounting: true);
            StepIn(place.lvlLabel.Object, LevelSeconds, LargeLevel);
        }

        if (!growsOnArrival) // they have pressed already
            CallLater(OnBattleBtnClick, UntilGrown);
    }
}
