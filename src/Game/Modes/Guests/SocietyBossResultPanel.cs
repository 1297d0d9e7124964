/*
 * Shows how a fight with a guest ended: for the guild, what the player's heroes did and how much
 * health the guest has left; for a team, the awards and a row for each member. SetUI keeps the
 * damage by hero id, the heroes and the kind of result, and Init picks the layout by that kind, so
 * the values have to be there first. The guild's layout goes home by itself after a countdown, the
 * team's waits for the button, and both leave through BackMajorCity. TeamDamageRow takes its
 * heroes' figures from TeamBossManager itself.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// After a visit with others: what the player's heroes did to the guild's guest, or what the team's guest has left them.
/// </summary>
public sealed class SocietyBossResultPanel : GUIBase
{
    /// <summary>
    /// Ids of texts. CountDown puts the seconds and a closing bracket behind the first.
    /// </summary>
    private const int BackIn = 101848, Confirm = 88888;
    private const int Seconds = 15;

    /// <summary>Two buttons share the middle.</summary>
    private const int Aside = 124;
    private const string HeroRow = "Prefab/Guild/TeamDamage";

    public GUISingleButton Atk, SureBtn;
    public SceneObject healthArea, heroArea, awardArea, diamonds, rank;
    public Label title, bossName, left, share, diamondCount;
    public GUISingleProgressBar before, after;
    public Grid awards, rows;

    private Dictionary<long, float> damageHeroList = [];
    private List<CharacterState> mCurHero = [];
    private BossResultType resulttype;
    private int seconds = Seconds;

    private static TeamBossManager Team => TeamBossManager.Single();

    public override UIPanelID GetUIKey() => UIPanelID.SocietyBossResultPanel;

    protected override void SetUI(object?[]? uiParams)
    {
        // The values count only in this order and with these exact types. Otherwise the defaults
        // stay: no heroes, no damage and None, which Init lays out like the guild's result.
        if (uiParams is [Dictionary<long, float> damage, List<CharacterState> heroes, BossResultType type, ..])
            (damageHeroList, mCurHero, resulttype) = (damage, heroes, type);
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        SceneUIManager.instance.Alive()?.HideUI();
        SureBtn.onClick = BackMajorCity;
        Atk.onClick = () => rank.Active = true;
        Notices.Of(rank.Find("bg")!).Click = _ => rank.Active = false;
        var isTeam = resulttype == BossResultType.Team;
        (awardArea.Active, Atk.Object.Active, healthArea.Active, heroArea.Active) = (isTeam, isTeam, !isTeam, !isTeam);
        if (isTeam)
        {
            SureBtn.text = TI18N.GetLang(Confirm);
            // The shift adds to where the button stands, so it must happen once per panel. It
            // makes room for Atk, which only a team's result shows.
            SureBtn.Object.LocalPosition += new Vector3(Aside, 0, 0);
            ShowAwards();
            ShowTeam();
            return;
        }

        ShowHeroes();
        ShowHealth();
        // The direct call fills the button at once with 14; the repeated ones carry on from there.
        CountDown();
        CallEvery(CountDown, 1, 1);
    }

    private void CountDown()
    {
        // Counted down before it is shown: 15 gives 14 on the first call and 0 on the fifteenth,
        // and the sixteenth goes home.
        if (--seconds < 0)
            BackMajorCity();
        else
            SureBtn.text = $"{TI18N.GetLang(BackIn)}{seconds})";
    }

    private void BackMajorCity()
    {
        // The button can come before the countdown has run out; without this, a later tick could
        // go home a second time.
        CancelCalls(CountDown);
        Time.Factor = 1;
        (Global.isC, Global.isRefresh) = (false, false);
        Control.HideGUI(UIPanelID.UIPause);
        Control.HideGUI(GetUIKey());
        // The team has parted by now.
        Global.backPanelParameter = resulttype == BossResultType.Team ? [UIPanelID.UIExpeditionEnterPanel, 2]
            : [SocietyManager.Single().Door, SocietyIndexType.Activities];
        SceneBaseManager.GoHome();
    }

    private void ShowAwards()
    {
        diamonds.Active = Team.zuanshicount > 0;
        diamondCount.Text = Team.zuanshicount.ToString(CultureInfo.InvariantCulture);
        // The first child is the pattern for the icons. It is hidden so that it does not stand
        // among the awards itself.
        var pattern = awards.Object.Children[0];
        pattern.Active = false;
        foreach (var (id, count) in Team.award)
            FerrowUtil.CreateIconItem(awards, pattern, new ItemData(id) { Count = count }, SovereignWelfareTipPosType.None,
                false);
        awards.LayOut();
    }

    /// <summary>The player comes first, the others follow by what they did.</summary>
    private void ShowTeam()
    {
        // The damage is kept under ids written as text, so the player's own id has to be text,
        // too, to be found among them.
        var me = playerData.GetInstance().selfData.playerId.ToString(CultureInfo.InvariantCulture);
        // An empty list counts as 0 instead of throwing, and at least 1 keeps the division below
        // valid. With 1200 as the most, a member who did 300 gets a share of 0.25.
        var most = Math.Max(1, Team.allplayerDps.Values.DefaultIfEmpty().Max());
        foreach (var (id, damage) in Team.allplayerDps.OrderByDescending(member => member.Key == me)
            .ThenByDescending(static member => member.Value))
        {
            if (Control.CreatPrefab(HeroRow, rows.Object, null)?.GetComponent<TeamDamageRow>() is { } row)
                row.Show(id, damage, (float)damage / most);
        }

        rows.LayOut();
    }

    /// <summary>
    /// Fills the places that the panel already has, and makes none. Places beyond the number of
    /// heroes are hidden, and heroes beyond the number of places are not shown. The hero who did
    /// most has the full bar.
    /// </summary>
    private void ShowHeroes()
    {
        var most = Math.Max(1, mCurHero.Select(DamageOf).DefaultIfEmpty().Max());
        foreach (var (i, place) in heroArea.Children.Index())
        {
            place.Active = i < mCurHero.Count;
            if (!place.Active)
                continue;
            var (damage, hero) = (DamageOf(mCurHero[i]), mCurHero[i].CharData as HeroData);
            place.Find<Label>("Damage").Text = UIDungeonHeroIcon.GetDamageValueStr((long)damage);
            place.Find<GUISingleProgressBar>("Bar").InValue(damage, most);
            TeamDamageRow.ShowHead(place, hero);
        }
    }

    /// <summary>
    /// Works out both bars from the guest's present health and the heroes' own damage. With 400 of
    /// 1000 left and 250 done by the heroes, the bars stand at 0.65 before and 0.4 after, and the
    /// texts read 40% and 25.000%.
    /// </summary>
    private void ShowHealth()
    {
        var guest = SocietyManager.Single().SocietyBossData;
        var most = Math.Max(1, guest.maxhp);
        var (rest, own) = ((float)(guest.curhp / most), (float)(mCurHero.Sum(DamageOf) / most));
        bossName.Text = Tables.Row<MonsterAttrNode>((int)guest.bossid)?.name ?? "";
        after.InValue(rest, 1);
        // The server's health and the damage counted here need not agree, so the sum may pass 1
        // and is cut there.
        before.InValue(Math.Min(1, rest + own), 1);
        left.Text = (rest * 100).ToString("F0", CultureInfo.InvariantCulture) + "%";
        share.Text = (own * 100).ToString("F3", CultureInfo.InvariantCulture) + "%";
        // At 0 the title keeps the text it already has.
        if (rest > 0)
            title.Text = TI18N.GetLang(own > 0 ? "GuestStillAwake" : "GuestLeftAlone");
    }

    /// <summary>
    /// A hero without an entry did nothing and counts as 0, so heroes who never struck still get
    /// their place.
    /// </summary>
    private float DamageOf(CharacterState hero) => damageHeroList.GetValueOrDefault(hero.heroId);
}

/// <summary>What a member of the team did, and each of their heroes.</summary>
public sealed class TeamDamageRow : Component
{
    public Label PlayerName, HurmHart;
    public GUISingleProgressBar hurmslider;
    public Grid heroes;

    /// <param name="share">Beside whoever did most.</param>
    public void Show(string player, long damage, float share)
    {
        PlayerName.Text = ChatText.Name(TeamBossManager.Single().allplayerName.GetValueOrDefault(player));
        HurmHart.Text = UIDungeonHeroIcon.GetDamageValueStr(damage);
        hurmslider.InValue(share, 1);
        var pattern = heroes.Object.Children[0];
        // The most is taken over the heroes of all members, not just this one's, so that bars can
        // be compared from row to row.
        var most = Math.Max(1, TeamBossManager.Single().allheroDps.Values.DefaultIfEmpty().Max());
        foreach (var ((owner, id), done) in TeamBossManager.Single().allheroDps)
        {
            if (owner != player)
                continue;
            var place = pattern.Copy(heroes.Object);
            place.Active = true;
            place.Find<Label>("Damage").Text = UIDungeonHeroIcon.GetDamageValueStr(done);
            place.Find<GUISingleProgressBar>("Bar").InValue(done, most);
            // The damage is kept under texts but the heroes under numbers, so both halves of the
            // key are converted.
            var hero = TeamBossManager.Single().HerosData.GetValueOrDefault((FerrowUtil.StringToLong(owner),
                FerrowUtil.StringToLong(id)));
            ShowHead(place, hero);
            var stars = place.Find("StarList")!;
            // With three stars the places 0, 1 and 2 light up. For an unknown hero the comparison
            // with null is false, and all stars stay dark.
            foreach (var (at, star) in stars.Children.Index())
                star.Active = at < hero?.star;
            stars.GetComponent<Table>()!.LayOut();
        }

        heroes.LayOut();
    }

    /// <summary>Somebody's head in the frame of their grade.</summary>
    internal static void ShowHead(SceneObject place, HeroData? hero)
    {
        // Without data the place keeps the picture and frame it came with; the damage beside it is
        // shown all the same.
        if (hero is null)
            return;
        // The search includes inactive sprites and goes by name. It throws if the place has no
        // sprite called Icon.
        FerrowUtil.GetIconAtlasBySindId(place.GetComponentsBelow<Sprite>(withInactive: true)
            .First(static sprite => sprite.Object.Name == "Icon"), hero.skinId);
        place.Find<Sprite>("Frame").SpriteName = ItemData.GetFrameByGradeType(hero.grade);
    }
}
