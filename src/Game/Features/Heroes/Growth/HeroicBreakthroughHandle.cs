/*
 * Applies the server's reply to a hero's breakthrough: GetHeroBreakResult is registered for that
 * message, copies the new values onto the player's hero and has the heroes sorted again. The
 * public methods serve callers that need a text for a failure code or must take used equipment
 * from a hero and the bag.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about heroes that break through.</summary>
public sealed class HeroicBreakthroughHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>
    /// One below the first text: codes 1 to 4 give 101965 to 101968, and any other code, 0
    /// included, gives OtherReason.
    /// </summary>
    private const int FirstReason = 101964;
    private const int Reasons = 4;
    private const int OtherReason = 101969;

    public override void RegistAllHandle() => RegistHandle(MessageID.common_break_through_hero_ret, GetHeroBreakResult);

    /// <summary>Why a hero didn't break through.</summary>
    public string GetFalutTipInfoByCode(int code) =>
        TI18N.GetLang(code is >= 1 and <= Reasons ? FirstReason + code : OtherReason);

    /// <summary>What a hero wore was used up.</summary>
    public void UpdateEquipListData(long heroId, int site, int equipId)
    {
        if (playerData.GetInstance().GetHeroDataByID(heroId) is not { } hero)
            return;
        hero.ChangeEquipSiteInfo(hero, site, 0);
        EquipBagModel.Instance.RemoveEquip(equipId, (int)heroId);
    }

    private static bool GetHeroBreakResult(CReadPacket packet)
    {
        GameDebug.Log("获取英雄---突破结果", DebugLevel.None);
        var player = playerData.GetInstance();
        if (!Succeeded(packet) || player.GetHeroDataByID(AscertainUtil.TryGetInt(packet.data, "heroid", 0)) is not { } hero)
            return false;
        // A value missing from the packet leaves the hero's present one as it is.
        hero.destinyLevel = AscertainUtil.TryGetInt(packet.data, "fate", hero.destinyLevel);
        hero.grade = AscertainUtil.TryGetInt(packet.data, "grade", hero.grade);
        hero.fc = AscertainUtil.TryGetInt(packet.data, "fight", (int)hero.fc);
        player.SortHeroes();
        return true;
    }
}
