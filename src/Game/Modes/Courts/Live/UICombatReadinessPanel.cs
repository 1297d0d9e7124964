using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// Before a live match: the player looks through their heroes, chooses one and what it wears, and sees who of the team is ready.
/// When the time is up it's whoever is chosen then.
/// </summary>
public sealed class UICombatReadinessPanel : MatchPage
{
    private const string Heroes = "HeroDetal/HeroTitle", Skins = "HeroDetal/SkinTitle", HeroList = "HeroDetal/OwnerList",
        SkinList = "HeroDetal/SkinList";
    private const string Chosen = "ReadyTeam/PreparePlayer", Team = "ReadyTeam/PrepareList/PrepareGrid",
        Phrases = "TeamChat/QuickTalkContent";
    private const int Seconds = 120, SecondsText = 100611;

    /// <summary>
    /// Heroes below this share of the highest level would only be in the way: they stand back, behind the others.
    /// </summary>
    private const float UsualLevel = 0.75f, Weak = 0.5f;

    /// <summary>One mate after the other has made up their mind.</summary>
    private const int SecondsOfMate = 3;

    private HeroData[] heroes = [];
    private HeroData? chosen;
    private Routine? countdown;

    public UICombatReadinessPanel() : base("UICombatReadinessPanel")
    {
        if (!IsThere)
            return;
        OnClick("ReadyTeam/Confirm", StartEnterFight);
        OnClick(Heroes, () => ShowList(Heroes, Skins));
        OnClick(Skins, () => ShowList(Skins, Heroes));
        OnClick("TeamChat/ChatBtn",
            () => TogglePhrases(Phrases, Phrases + "/QuickList/QuickTalkGrid", "TeamChat/ChatBtn/ChatLB", static phrase =>
        {
            if (TeamModle.Instance.IsInTeam)
                UIChatPanel.Send(ChatType.TroopsChat, phrase);
        }));
    }

    /// <summary>Lists the player's heroes and those who come along, and begins to count down.</summary>
    public void ShowPrePareTeamInfo(Dictionary<int, HeroData> allHeroData)
    {
        if (!IsThere)
            return;
        var usual = UsualLevel * allHeroData.Values.Max(static hero => hero.lvl);
        heroes = [.. allHeroData.Values.OrderByDescending(static hero => hero.lvl)];
        Fill(HeroList + "/OwnerGrid", "OwnerPlayer", heroes, (row, hero) =>
        {
            SetHead(row, hero.skinId);
            SetText(row, "Name", hero.node?.name() ?? "");
            row.Find<Label>("Level").Text = hero.lvl.ToString(CultureInfo.InvariantCulture);
            row.GetComponent<Sprite>()!.Alpha = hero.lvl < usual ? Weak : 1;
            Notices.Of(row).Click = _ => OnmHeroClick(hero);
        });
        Fill(Team, "PreparePlayer", LiveMatch.Own.Skip(1), static (row, mate) =>
        {
            SetHead(row, mate.skinId);
            SetText(row, "Name", ChatText.Name(mate.fakeMobaPlayerName));
            row.Find("IsReady")!.Active = false;
        });
        OnmHeroClick(Array.Find(heroes, static hero => hero.id == LiveMatch.Own.FirstOrDefault()?.id) ?? heroes[0]);
        CoroutineUtil.Instance.Stop(countdown);
        WaitFightTime(Seconds);
        countdown = CoroutineUtil.Instance.WaitPerSecond(Seconds, 0, 1, true, WaitFightTime);
    }

    /// <summary>The hero wears something else now.</summary>
    public override void Refresh()
    {
        if (IsThere && chosen is not null)
            OnmHeroClick(chosen);
    }

    public void StartEnterFight()
    {
        if (chosen is not null)
            LiveMatch.Bring(chosen);
        UIPVPLoadingMgr.Instance().ShowPVPOrganizePanel(LiveMatch.Others, LiveMatch.Own);
        CloseUI();
    }

    public override void CloseUI()
    {
        CoroutineUtil.Instance.Stop(countdown);
        base.CloseUI();
    }

    private void WaitFightTime(float left)
    {
        if (!IsThere)
            return;
        SetText("ReadyTeam/ReciprocalLB", ((int)left).ToString(CultureInfo.InvariantCulture) + TI18N.GetLang(SecondsText));
        foreach (var (at, mate) in Part(Team).Children.Index())
            mate.Find("IsReady")!.Active = Seconds - left >= (at + 1) * SecondsOfMate;
        if (left <= 0)
            StartEnterFight();
    }

    private void ShowList(string tab, string other)
    {
        ShowTab(tab, other);
        (Part(HeroList).Active, Part(SkinList).Active) = (tab == Heroes, tab == Skins);
    }

    /// <summary>The chosen hero stands in the middle, with what they are good at and what they can wear.</summary>
    private void OnmHeroClick(HeroData hero)
    {
        chosen = hero;
        foreach (var (row, other) in Part(HeroList + "/OwnerGrid").Children.Zip(heroes))
        {
            // Nobody comes twice on one side.
            var isFree = other != hero && !LiveMatch.Own.Skip(1).Any(mate => mate.id == other.id);
            SetHead(row, other.skinId);
            row.Find<Sprite>("Icon").SetEnabled(isFree);
            row.GetComponent<HitArea>()!.Enabled = isFree;
        }

        var name = hero.node?.name() ?? "";
        SetText("SelectName", name);
        SetText(Part(Chosen), "Name", name);
        SetHead(Part(Chosen), hero.skinId);
        SetText("OccupationAndType",
            $"[FFBC17]{HeroAttributeData.Instance.GetHeroPosition(hero.node?.describe?.value.ToArray())}[-]  "
            + HeroAttributeData.Instance.GetTrait(hero.node?.characteristic ?? "").Replace("，", "  "));
        Part<ModelView>("DragSprite/Hero").Model = hero.heroSkin?.modelNode()?.respath ?? "";
        Fill("SkillList/SkillGrid", "SelectSkill", HeroAttributeData.Instance.GetSkillIconName(hero), static (row, skill) =>
            Show(row.Find<Sprite>("Icon"), skill.iconAtlas, skill.iconName));
        ShowHeroSkin(hero);
    }

    /// <summary>Outfits that the player has can be put on; the others are grey.</summary>
    private void ShowHeroSkin(HeroData hero)
    {
        var skins = (hero.node?.skinId?.value ?? []).Select(static id => DatasManager.Instance.GetData<SkinData>(id))
            .OfType<SkinData>();
        Fill(SkinList + "/SkinGrid", "CurrHeroSkinItem", skins, (row, skin) =>
        {
            var isOwned = hero.haveSkinIDList.ContainsKey(skin.ID);
            var picture = row.GetComponent<Sprite>()!;
            Show(picture, skin.iconAtlas, skin.originalPainting);
            picture.SetEnabled(isOwned);
            SetText(row, "SkinName", NameOf(skin));
            (row.Find("Worn")!.Active, row.Find("Lock")!.Active) = (hero.skinId == skin.ID, !isOwned);
            if (isOwned && hero.skinId != skin.ID)
                Notices.Of(row).Click = _ => ClientSendDataMgr.GetSingle().GetHeroSend().SendWearSkin(hero.id, skin.ID);
        });
    }
}
