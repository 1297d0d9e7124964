using Harbour.Engine;

namespace Harbour.Game;

// The player's heroes.
public sealed partial class playerData
{
    private const uint HeroListChanged = MessageID.common_update_hero_list_ret;

    /// <summary>The player's heroes, the best first. A change puts a new list here.</summary>
    public List<HeroData> herodataList = [];

    /// <summary>
    /// All heroes as the hero list shows them, also those whom the player doesn't own; empty until it was first opened.
    /// </summary>
    public List<HeroData> allHeroDataList = [];

    private List<HeroData> AllOrOwn => allHeroDataList.Count > 0 ? allHeroDataList : herodataList;

    public static HeroAttrNode? GetHeroAttriNode(long heroId, int grade) =>
        Tables.Row<HeroAttrNode>(heroId + grade);

    /// <summary>The heroes' ids by place, from "1"; 0 for an empty one.</summary>
    public static OrderedDictionary<string, long> GetHeroList(HeroData?[] herodata)
    {
        var ids = new OrderedDictionary<string, long>();
        foreach (var hero in herodata)
            ids.Add(NumberText(ids.Count + 1), hero?.id ?? 0);
        return ids;
    }

    public HeroData? GetHeroDataByID(long id) => herodataList.Find(h => h.id == id);

    /// <summary>A hero of the hero list, or of the player's own while that was never opened.</summary>
    public HeroData? GetHeroDataFromAllByID(long id) => AllOrOwn.Find(h => h.id == id);

    /// <summary>The player's hero, or else one made up.</summary>
    public HeroData FindOrNewHeroDataById(long id) => GetHeroDataByID(id) ?? new HeroData(id);

    /// <summary>Heroes of one sex, 1 or 2.</summary>
    public List<HeroData>? GetHeroListByGender(int genderType) =>
        genderType is 1 or 2 ? herodataList.FindAll(h => h.node?.sex == genderType) : null;

    /// <summary>
    /// The heroes of a type in the order of the hero list, in a list of the caller's own. False when there are none.
    /// </summary>
    public bool GetAllHeroDataList(out List<HeroData> list, HeroType herotype)
    {
        list = herotype == HeroType.All
            ? [.. AllOrOwn]
            : AllOrOwn.FindAll(h => h.node?.describe?.value.Contains((int)herotype) ?? false);
        return list.Count > 0;
    }

    /// <summary>Takes over what the server tells of one of the player's heroes.</summary>
    public void ReplaceHeroData(long id, object? data) => GetHeroDataByID(id)?.SetData(data);

    /// <summary>Gives the player a hero, by its id or that of its card. False when they have it already.</summary>
    public bool AddHeroToList(long heroID)
    {
        heroID = OfCard(heroID);
        if (heroID == 0 || GetHeroDataByID(heroID) != null)
            return false;
        var hero = new HeroData(heroID);
        hero.RefreshAttr();
        if (hero.node?.skinId?.value is [var first, ..] skins)
        {
            hero.skinId = first;
            hero.haveSkinIDList = new() { [first] = true };
            if (heroID == GameLibrary.mainPlayer && skins.Contains((int)selfData.playerSkinId))
                hero.skinId = selfData.playerSkinId;
        }

        herodataList.Add(hero);
        return true;
    }

    /// <summary>Brings one of the player's heroes up to date, or gives it to them, and sorts the heroes again.</summary>
    public void RefreshHeroToList(long heroID, int star, int lvl, int grade)
    {
        if (heroID < 1)
            return;
        heroID = OfCard(heroID);
        if (GetHeroDataByID(heroID) is { } owned)
        {
            if (star == 0 && owned.star == 0)
                owned.star = owned.node?.initStar ?? 0;
            owned.lvl = Math.Max(lvl, 1);
            owned.grade = Math.Max(grade, 1);
            DressForTutorial(owned);
        }
        else
        {
            herodataList.Add(NewHero(heroID, lvl, grade));
            if (!Global.isFightGuide)
                AskFightCapacity(heroID);
        }

        SortHeroes();
        MessageController.Instance.ReceiveMessageList(HeroListChanged);
    }

    /// <summary>The rarest first; among those the highest level, grade and star.</summary>
    public void SortHeroes() => herodataList =
    [
        .. herodataList.OrderByDescending(static h => h.node?.rarity ?? 0).ThenByDescending(static h => h.lvl)
            .ThenByDescending(static h => h.grade).ThenByDescending(static h => h.star).ThenByDescending(static h => h.id),
    ];

    private static HeroData NewHero(long heroID, int lvl, int grade)
    {
        var hero = new HeroData(heroID, Math.Max(lvl, 1), Math.Max(grade, 1), 1, false) { isHas = true, runeId = 1 };
        hero.star = hero.node?.initStar ?? 1;
        hero.RefreshAttr();
        hero.haveSkinIDList.TryAdd(hero.skinId, true);
        DressForTutorial(hero);
        return hero;
    }

    /// <summary>The battle that teaches a new player has looks of its own.</summary>
    private static void DressForTutorial(HeroData hero)
    {
        if (SceneBaseManager.instance.Alive() is { IsLesson: true })
            hero.skinId += 10;
    }

    private static void AskFightCapacity(long heroID) => MessageController.Instance.Send(
        MessageID.common_player_hero_fight_capacity_req,
        new JsonMap { ["heroId"] = heroID, ["heroIds"] = new[] { heroID }, ["top"] = 6 },
        C2SMessageType.Active);

    private static long OfCard(long id) =>
        id != 0 && GameLibrary.Instance().ItemStateList.TryGetValue(id, out var card) ? card.target_id : id;
}
