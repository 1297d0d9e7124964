/*
 * Lets the player pick one skill of a hero and stores the pick on the hero itself. OnHeroChanged
 * rebuilds the skill list, shows the panel and fills the rows. Pressing a row only marks it;
 * releasing it stores the pick, tells the slot and hides the panel. Rows and skills are paired by
 * position alone, so filling, marking and choosing have to keep the same order.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player chooses which of their skills a hero brings who is called into a battle.</summary>
public sealed class UISummonHeroSkillPanel : Component
{
    private const int NoHero = 102366;

    /// <summary>The one that the guide asks for, and the task in which it does.</summary>
    private const int GuidedSkill = 3;
    private const int GuidedTask = 11109;

    private readonly List<SkillNode> skillNodeList = [];
    private UISummonHeroSkillItem[] skillItems = [];
    private HeroData? heroData;
    private FormationHeroIconItem? choosedHeroItem;

    /// <summary>Opens it for the hero of a place.</summary>
    public void OnHeroChanged(FormationHeroIconItem? item, HeroData? hero)
    {
        // Without a slot, a hero or the hero's table row only the tip appears; the hero chosen
        // before stays.
        if (item == null || hero?.node is not { } row)
        {
            Control.Tip(NoHero);
            return;
        }

        (choosedHeroItem, heroData) = (item, hero);
        SetSkillNodes(row);
        Object.Active = true;
        SetSkillUI();
    }

    public void HidePanel() => Object.Active = false;

    protected override void OnCreated()
    {
        // Inactive rows are collected too, because a row without a skill switches itself off.
        skillItems = [.. Object.GetComponentsBelow<UISummonHeroSkillItem>(withInactive: true)];
        foreach (var (index, item) in skillItems.Index())
        {
            item.Touch.onPressDownEvent = () => Mark(index);
            item.Touch.onPressUpEvent = () => Choose(index);
        }

        Object.Find<TouchEventTrigger>("Bg").onPressDownEvent = HidePanel;
    }

    private void SetSkillNodes(PB_Datas.HeroPbData row)
    {
        // Ids without a table row drop out at OfType, and so do skills whose seat is 0. The order
        // comes from site, not from the hero's own list.
        skillNodeList.Clear();
        skillNodeList.AddRange((row.skillId?.value ?? []).Select(static id => Tables.Row<SkillNode>(id))
            .OfType<SkillNode>().Where(static skill => skill.seat != 0).OrderBy(static skill => skill.site));
    }

    private void SetSkillUI()
    {
        // Rows beyond the end of the list get null and hide.
        for (var i = 0; i < skillItems.Length; i++)
            skillItems[i].SetUI(skillNodeList.ElementAtOrDefault(i), heroData!);
        // The stored number counts from 1 and rows from 0: 2 marks the second row, while 0 becomes
        // -1 and marks none.
        Mark(heroData!.summonHeroSkillIndex - 1);
        if (Object.GetComponentBelow<Grid>() is { } grid)
            grid.LayOut();
    }

    private void Mark(int index)
    {
        for (var i = 0; i < skillItems.Length; i++)
            skillItems[i].SetBgSprite(i == index);
    }

    private void Choose(int index)
    {
        // The guide goes on only in its own task and for index 3, the fourth row. Every other
        // choice leaves it, but the pick is stored either way.
        if (SublineTaskManager.Instance is { isSublineGuide: true, currTaskId: GuidedTask } guide && index == GuidedSkill)
            guide.GoOn(10);
        else
            SublineTaskManager.Instance.Leave();
        heroData!.summonHeroSkillIndex = index + 1;
        choosedHeroItem.Alive()?.ZhaohuanHero();
        HidePanel();
    }
}

/// <summary>One of the skills.</summary>
public sealed class UISummonHeroSkillItem : Component
{
    public TouchEventTrigger Touch => Object.GetComponentBelow<TouchEventTrigger>(withInactive: true)!;

    public void SetUI(SkillNode? skill, HeroData hero)
    {
        Object.Active = skill != null;
        if (skill == null)
            return;
        Part<Label>("NameLabel").Text = skill.skill_name;
        Part<Label>("DesLabel").Text = skill.GetSkillDes(hero, false);
        var icon = Part<Sprite>("IconSprite");
        (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(skill.skill_atlas), skill.skill_icon);
    }

    public void SetBgSprite(bool isSelected) => Part<Sprite>("Bg").SpriteName = isSelected ? "row-selected" : "row";

    private T Part<T>(string name) where T : Component => Object.Find<T>(name);
}
