/*
 * Shows one hero per row and reports taps to whoever owns the list. The owner hands each row its
 * context through Fill; ShowHandler copies the texts and icons from it, and OnStart gives the
 * context the row's mark. From then on the owner can move the choice by setting IsShow on
 * contexts, without touching the rows.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A hero in the drawer of the gear page.</summary>
public sealed class EquipHeroItemContext
{
    public long heroID;
    public int index;
    public int LevelLabel;
    public string HeroFrameIcon = "";
    public string HeroIcon = "";
    public string HeroAtlas = "";

    /// <summary>Marks the chosen hero.</summary>
    public SceneObject? selectIconObj;

    public Action<EquipHeroItemContext>? m_OnHeroIconBtnClicked;

    public bool IsShow
    {
        get;
        set
        {
            // The value is kept even while there is no mark, but it is not applied when a mark
            // arrives later; IsShow has to be set again for that.
            field = value;
            if (selectIconObj != null)
                selectIconObj.Active = value;
        }
    }
}

/// <summary>The row of a hero. The first one chooses itself.</summary>
public sealed class EquipHeroItemModel : GUISingleItemList
{
    public GUISingleLabel levelLabel;
    public GUISingleSprite heroFrameIcon;
    public GUISingleSprite heroIconBtn;

    private EquipHeroItemContext? m_Context;
    private List<Sprite> startArr = [];
    private SceneObject heroSelectIcon;

    public void SetData(EquipHeroItemContext Context) => m_Context = Context;

    internal void Fill(EquipHeroItemContext context, int stars)
    {
        SetData(context);
        // Inactive stars must be included, or those switched off by an earlier Fill could not come
        // back.
        startArr = Object.Find("Grid")!.GetComponentsBelow<Sprite>(withInactive: true);
        // With 3 stars the sprites at 0, 1 and 2 are shown and the rest hidden.
        foreach (var (i, star) in startArr.Index())
            star.Object.Active = i < stars;
        // The key is built from heroID, so the context needs its id before Fill.
        GameRedDot.RedDotMgr?.AddObserver(GameRedDot.KeyOf(RedDotEnum.Red_Equip_FormationHeros_Format, context.heroID),
            new CommonRedDotObserver(Object));
    }

    protected override void InitItem()
    {
        base.InitItem();
        heroSelectIcon = Object.Find("HeroSelectIcon")!;
        heroIconBtn.onClick = OnHeroIconBtnClicked;
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (m_Context == null)
            return;
        // The mark goes in before IsShow is set, as the setter could not switch it otherwise.
        m_Context.selectIconObj = heroSelectIcon;
        m_Context.IsShow = m_Context.index == 0;
        // Runs the same callback as a tap, so the page opens with the hero at index 0 chosen.
        if (m_Context.IsShow)
            m_Context.m_OnHeroIconBtnClicked?.Invoke(m_Context);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (m_Context == null)
            return;
        levelLabel.text = $"{m_Context.LevelLabel}";
        heroFrameIcon.spriteName = m_Context.HeroFrameIcon;
        heroIconBtn.uiAtlas = ResourceManager.Instance.GetUIAtlas(m_Context.HeroAtlas);
        heroIconBtn.spriteName = m_Context.HeroIcon;
    }

    private void OnHeroIconBtnClicked()
    {
        if (m_Context?.m_OnHeroIconBtnClicked == null)
            return;
        // Makes sure that the callback can switch the mark through IsShow, even if OnStart has not
        // handed it over.
        if (m_Context.selectIconObj == null)
            m_Context.selectIconObj = heroSelectIcon;
        m_Context.m_OnHeroIconBtnClicked(m_Context);
    }
}
