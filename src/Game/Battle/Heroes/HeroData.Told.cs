/*
 * Merges what the server tells of a hero into the fields that the rest of the class reads. SetData
 * leads: it settles the id, has SetGrowth find the hero's rows and positions, then takes
 * attributes, health, skill levels and gear. That order matters, because gear only lands on
 * positions that are already there. Answers may be partial, so the Take overloads leave a field
 * alone when its key is absent.
 */
using System.Globalization;

namespace Harbour.Game;

// What the server tells of a hero.
public sealed partial class HeroData
{
    private const int GemSlots = 4;

    /// <summary>The server's names for attributes, by their index. Mana has none.</summary>
    private static readonly string[] AttrKeys =
    [
        .. Enum.GetValues<AttrType>().Select(static type => type switch
        {
            AttrType.mp => "",
            AttrType.movement_speedadd => "movement_add",
            AttrType.magic_regain => "mp_regain",
            _ => type.ToString(),
        }),
    ];

    /// <summary>
    /// Told levels by skill id, kept from one SetData to the next. Reading skill shows them only
    /// for skills that the base lists.
    /// </summary>
    private readonly Dictionary<long, int> skillLevels = [];

    public override OrderedDictionary<long, int> skill
    {
        get
        {
            var levels = base.skill;
            foreach (var (skillId, level) in skillLevels)
            {
                if (levels.ContainsKey(skillId))
                    levels[skillId] = level;
            }

            return levels;
        }
    }

    /// <summary>Heroes that the server sends by place, from "1".</summary>
    public static HeroData?[] GetHeroDatasFromDict(JsonMap heroDict, int len)
    {
        var heroes = new HeroData?[len];
        foreach (var (place, told) in heroDict)
        {
            // Places count from 1: with len 6, "3" fills index 2, while "0", "7" or a word is
            // dropped. Untold places stay null.
            if (int.TryParse(place, NumberStyles.Integer, CultureInfo.InvariantCulture, out var n) && n >= 1 && n <= len)
                heroes[n - 1] = new HeroData(told);
        }

        return heroes;
    }

    /// <summary>Takes over what the server tells of the hero. What it leaves out stays as it is.</summary>
    public void SetData(object? data)
    {
        if (data is not JsonMap told)
        {
            if (data == null)
                GameDebug.LogError("英雄初始数据为空", DebugLevel.None);
            return;
        }

        if (told.ContainsKey("id"))
            id = AscertainUtil.TryGetLong(told, "id", 0);
        if (id < 1)
            return;
        // Comes before the lookup below, since it also rounds the id down to a multiple of 100,
        // and before SetPosition, which skips places not yet in equipSite.
        SetGrowth(told);
        if (playerData.GetInstance().GetHeroDataByID(id) is { } owned)
            summonHeroSkillIndex = owned.summonHeroSkillIndex;
        SetAttributes(told);
        Take(told, "chp", ref currentHp);
        Take(told, "cehp", ref currentExpeditionHp);
        foreach (var (skillId, level) in told.GetValueOrDefault("skill") as JsonMap ?? [])
            skillLevels[FerrowUtil.StringToLong(skillId)] = Whole(level);
        Take(told, "runesPageId", ref runeId);
        foreach (var position in (told.GetValueOrDefault("equip") as Array ?? Array.Empty<object>()).OfType<JsonMap>())
            SetPosition(position);
        // Told attributes stand as they are; they are worked out here only if the first is still
        // not positive.
        if (finalAttrs[0] <= 0)
            RefreshAttr();
    }

    private static void Take(JsonMap told, string key, ref int value)
    {
        if (told.ContainsKey(key))
            value = AscertainUtil.TryGetInt(told, key, 0);
    }

    private static void Take(JsonMap told, string key, ref long value)
    {
        if (told.ContainsKey(key))
            value = AscertainUtil.TryGetLong(told, key, 0);
    }

    private static void Take(JsonMap told, string key, ref float value)
    {
        if (told.ContainsKey(key))
            value = AscertainUtil.TryGetFloat(told, key, 0);
    }

    private static int Whole(object? value) => Json.TryNumber<int>(value, out var number) ? number : 0;

    private void SetGrowth(JsonMap told)
    {
        foreach (var (passive, level) in told.GetValueOrDefault("passiveAttr") as JsonMap ?? [])
            skillPassiveArrtDic[FerrowUtil.StringToInt(passive)] = Whole(level);
        Take(told, "lv", ref lvl);
        Take(told, "fc", ref fc);
        Take(told, "grade", ref _grade);
        Take(told, "star", ref star);
        Take(told, "skinId", ref _skinID);
        // Needs the new grade, as the attribute row is id plus grade: id 12300 with grade 5 reads
        // row 12305. Without a told grade it runs with the one held.
        SetNodeByIdAndGrade(id, _grade);
        // A told list replaces the old one. Its flags compare with skinId, which falls back to the
        // row's first skin, so both the skin and the row must be set by now.
        if (told.GetValueOrDefault("skins") is int[] skins)
        {
            haveSkinIDList.Clear();
            foreach (var skin in skins)
                haveSkinIDList.TryAdd(skin, skin == skinId);
        }

        Take(told, "fate", ref destinyLevel);
        Take(told, "exps", ref exps);
        Take(told, "maxExps", ref currentToNextAllExps);
    }

    /// <summary>All attributes as a list, or some by their names.</summary>
    private void SetAttributes(JsonMap told)
    {
        if (told.TryGetValue("attr", out var all))
        {
            // The list's order is the index in finalAttrs: three values set 0 to 2 and leave the
            // rest, surplus ones are cut, and what isn't a number becomes 0.
            foreach (var (i, value) in (all as Array ?? Array.Empty<object>()).Cast<object?>().Take(finalAttrs.Length).Index())
                finalAttrs[i] = Json.TryNumber<float>(value, out var number) ? number : 0;
            return;
        }

        for (var i = 0; i < AttrKeys.Length; i++)
            Take(told, AttrKeys[i], ref finalAttrs[i]);
    }

    private void SetPosition(JsonMap told)
    {
        var place = AscertainUtil.TryGetInt(told, "pos", 0);
        if (!equipSite.TryGetValue(place, out var position))
            return;
        position.Site = place;
        // Unlike with Take, a key left out here gives 0: a told position is replaced whole, gems
        // included.
        position.IntensifyLevel = AscertainUtil.TryGetInt(told, "lv", 0);
        position.EnchantmentId = AscertainUtil.TryGetInt(told, "etp", 0);
        position.EquipId = AscertainUtil.TryGetInt(told, "eId", 0);
        position.gemSite.Clear();
        for (var slot = 1; slot <= GemSlots; slot++)
            position.gemSite.Add(slot, new EquipSiteItem { Index = slot, Id = AscertainUtil.TryGetInt(told, "g" + slot, 0) });
    }
}
