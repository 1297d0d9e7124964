/*
 * Draws one row of the lighthouse's scrolling list, and draws it anew for each floor that scrolls
 * into it. How a floor looks follows from its player_lv against throneData.layer, the highest
 * floor won. Two static fields are shared with the panel: SetItemData notes which row shows the
 * floor to be fought, and the panel lights that row and sets curFireBoomed. The panel clears both
 * when it closes, and calls OnDestroy before it makes new rows.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A floor of the lighthouse as it is seen from outside. Light burns where somebody has been.</summary>
public sealed class UIIceTowerItem
{
    private const int Before = 101904, After = 101905;

    /// <summary>The row of the floor that can be fought, while it is to be seen.</summary>
    public static UIIceTowerItem? CurChallege;

    /// <summary>That floor has been lit.</summary>
    public static bool curFireBoomed;

    private readonly SceneObject _trans, _itemEffect;
    private readonly HitArea touch;
    private readonly Label _layerLab;
    private readonly Sprite _itemBox, pkIcon, iconFrame, icon;
    private readonly SceneObject[] boomEffect;
    private ThroneNode? _vo;

    public UIIceTowerItem(SceneObject row, IceTowerEvent callBack)
    {
        _trans = row;
        var button = row.Find("IconBtn")!;
        touch = button.GetComponent<HitArea>()!;
        // Reads _vo at the moment of the touch, so one handler serves whatever floor the row shows
        // by then.
        Notices.Of(button).Click = _ =>
        {
            if (_vo != null)
                callBack.OnIconClick(_vo);
        };
        _layerLab = Part<Label>("LayerCountLab");
        (_itemBox, pkIcon, iconFrame, icon) =
            (Part<Sprite>("ItemBox"), Part<Sprite>("pkIcon"), Part<Sprite>("iconFrame"), Part<Sprite>("iconFrame/icon"));
        _itemEffect = row.Find("UI_yongye_huoyan")!;
        // The sparks lie two levels down, below the sides of the flame, and are switched apart
        // from the flame itself.
        boomEffect = [.. _itemEffect.Children.SelectMany(static side => side.Children)];
        SetActiveBoom(false);
        row.Active = true;
    }

    /// <summary>
    /// The panel finds the row for a scrolled object by comparing it with this.
    /// </summary>
    public SceneObject? CurObj => _trans.Alive();

    public void SetItemData(ThroneNode floor)
    {
        // The row may be leaving the floor to be fought. Only its own claim is dropped, as another
        // row may have made one already.
        if (CurChallege == this)
            CurChallege = null;
        _vo = floor;
        // With layer 5, next is 6: floors up to 5 are over, 6 can be fought, 7 is black but can be
        // touched, and 8 is black and can't.
        var next = playerData.GetInstance().throneData.layer + 1;
        var isOver = floor.player_lv < next;
        pkIcon.Object.Active = floor.yongYeLevelType is not (YongYeLevelType.RewardLevel or YongYeLevelType.BossLevel);
        _itemBox.Object.Active = floor.yongYeLevelType == YongYeLevelType.RewardLevel;
        iconFrame.Object.Active = floor.yongYeLevelType == YongYeLevelType.BossLevel;
        if (iconFrame.Object.Active)
            ShowBoss(floor);
        pkIcon.Colour = _itemBox.Colour = icon.Colour = floor.player_lv > next ? Colour.Black : Colour.White;
        _itemBox.SpriteName = isOver ? "baoxiangkai" : "baoxiang";
        _layerLab.Text = TI18N.GetLang(Before) + floor.player_lv.ToString(CultureInfo.InvariantCulture) + TI18N.GetLang(After);
        touch.Enabled = floor.player_lv <= next + 1;
        if (floor.player_lv == next)
            CurChallege = this;
        // The next floor burns only after the panel has lit it once; from then on it also burns
        // when scrolled back into view.
        Fire(isOver || floor.player_lv == next && curFireBoomed);
        // Sparks belong to the next floor alone, so a row that is reused for another must put them
        // out.
        if (floor.player_lv != next)
            SetActiveBoom(false);
    }

    public void Fire(bool isLit) => _itemEffect.Active = isLit;

    /// <summary>The sparks with which a floor is lit.</summary>
    public void SetActiveBoom(bool isShown)
    {
        foreach (var spark in boomEffect)
            spark.Active = isShown;
    }

    public void OnDestroy()
    {
        if (CurChallege == this)
            CurChallege = null;
        if (_trans != null)
            _trans.DestroyNow();
    }

    private void ShowBoss(ThroneNode floor)
    {
        // Needs at least one hero id and a row for it; otherwise the former face and frame stay.
        if (floor.hero_id is not [var boss, ..] || DatasManager.Instance.GetData<HeroPbData>((int)boss) is not { } hero)
        {
            Log.Error("策划配表的误");
            return;
        }

        HeroItemUI.DrawHead(icon, hero);
        iconFrame.SpriteName = ItemData.GetFrameByGradeType(floor.hero_grade);
    }

    private T Part<T>(string path) where T : Component => _trans.Find<T>(path);
}
