using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One thing that a promotion takes: how much is there, and where more of it comes from.</summary>
public sealed class HeroBreakMaterialUI : Component
{
    private const int Gear = 1;
    private const int FrameSize = 80;
    private const int GradeTab = 4;

    /// <summary>Who is promoted.</summary>
    public HeroData? curHeroId;

    private Sprite _materFram, _materIcon;
    private Label _materCount, _redTip;
    private SceneObject _materPar, _materGet, _greenTip;

    public bool IsMateriEnough { get; private set; }

    /// <summary>Who wears the copy that is used up; 0 for nobody.</summary>
    public long EquipHeroId { get; private set; }

    public bool IsEquipMateri { get; private set; }

    /// <summary>The material, or the copy of it that was chosen; null while the slot is hidden.</summary>
    public ItemData? CurItemData { get; private set; }

    /// <summary>A copy was chosen.</summary>
    public bool _IsEquiped { get; private set; }

    public long NeedEquipCount { get; private set; }

    public void InitItem()
    {
        _materPar = Object.Find("material")!;
        _materGet = Object.Find("materialAdd")!;
        _materFram = _materPar.Find<Sprite>("materFram");
        _materIcon = _materPar.Find<Sprite>("materIcon");
        _materCount = _materPar.Find<Label>("materCount");
        _greenTip = _materGet.Find("AddTipLa")!;
        _redTip = _materGet.Find<Label>("RedTipLa");
        _greenTip.GetComponentBelow<Label>(withInactive: true)!.Text = FerrowUtil.GetLanguageConfigValue("UI_YX_tp_001");
        Notices.Of(_materGet).Click = _ => OnMissingClick();
        Notices.Of(_materPar).Click = _ => OnMaterialClick();
    }

    public void SetMaterialUIData(long id, long count, HeroData? hero, bool isShow)
    {
        curHeroId = hero;
        (_IsEquiped, EquipHeroId) = (false, 0);
        _materPar.Active = _materGet.Active = isShow;
        CurItemData = isShow ? new ItemData(id) : null;
        if (CurItemData is not { } item)
            return;
        IsEquipMateri = item.Node.types == Gear;
        var held = IsEquipMateri ? EquipBagModel.Instance.GetCountById(id, 1) : playerData.GetInstance().GetItemCountById(id);
        item.Count = (int)held;
        NeedEquipCount = count;
        _materIcon.Atlas = item.UiAtlas;
        _materIcon.SpriteName = item.IconName;
        _materFram.SpriteName = item.GradIconName;
        _materFram.Resize(FrameSize, FrameSize);
        IsMateriEnough = held >= count;
        _materCount.Text = _redTip.Text = $"{FerrowUtil.Amount(held)}/{FerrowUtil.Amount(count)}";
        _materGet.Active = !IsMateriEnough;
        _greenTip.Active = false;
        _materCount.Object.Active = IsMateriEnough;
    }

    /// <summary>Uses up this copy.</summary>
    public void Choose(EquipBagItemData copy, bool isChosen)
    {
        (CurItemData, _IsEquiped, EquipHeroId) = (copy, isChosen, copy.heroId);
        _materGet.Active = false;
        _materCount.Object.Active = true;
    }

    /// <summary>A short material leads to its sources, from which the player comes back here.</summary>
    private void OnMissingClick()
    {
        if (CurItemData is { } item)
            CityWays.OpenBeside(UIPanelID.UIGoodsGetWayPanel, item.Id, UIPanelID.UIHeroDetail,
                new object?[] { GradeTab, HeroType.All, curHeroId });
    }

    /// <summary>Of gear, the player chooses the copy that goes.</summary>
    private void OnMaterialClick()
    {
        if (CurItemData is not { } item)
            return;
        if (IsEquipMateri && IsMateriEnough)
            HeroBreakEquipUI.Instance(null).SetUIData(item.Id);
        else
            CityWays.OpenBeside(UIPanelID.UIgoodstips, item);
    }
}
