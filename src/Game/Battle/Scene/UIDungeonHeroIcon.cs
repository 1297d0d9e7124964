using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A hero of the team: face, health, what they did, and whether they can be steered or called back.</summary>
public partial class UIDungeonHeroIcon : Component
{
    private const float RestSeconds = 6;
    private const int Ready = 101853, CanReturn = 101851, CantReturn = 101852, DamageText = 110400;

    public GUISingleButton? heroIconBtn;
    public Sprite? hpBar, icon, mask, SpSheild, SpSheildFull, hpSpliter;
    public Label? prompt;

    /// <summary>Where there is room beside the face, words stand there, instead of the damage; in the face only seconds.</summary>
    public Label? words;

    /// <summary>Name and damage, where there is room for them.</summary>
    public Label? ZhukongLabel, DamageValueLabel;

    /// <summary>Shines around the hero whom the player steers.</summary>
    public SceneObject? selectEffect;

    private CharacterState? character;
    private int index;
    private long shownDamage = -1;

    /// <summary>Seconds that are left until they can be steered or called back, and how many it were.</summary>
    private float left, whole;
    private bool isSteered, returnsAlone, isLocked;

    public long heroid { get; private set; }

    public bool PlayerIsAlive { get; private set; } = true;

    /// <summary>They have just left the field, and rest.</summary>
    public bool isSwichHeroCding => PlayerIsAlive && left > 0;

    /// <summary>Seconds until a fallen hero is back.</summary>
    public float DeathTime => PlayerIsAlive ? 0 : left;

    public void RefreshIcon(string iconName, int index, long heroId, bool isEnabled, CharacterState? cs)
    {
        (this.index, heroid, character, PlayerIsAlive, left) = (index, heroId, cs, true, 0);
        icon!.SpriteName = iconName;
        Object.Active = isEnabled;
        ShowPromptText(false, "");
        mask!.Object.Active = false;
        if (ZhukongLabel != null) // small ones have room for the face only
            ZhukongLabel.Text = cs.Alive()?.CharData?.attrNode?.name ?? "";
        if (cs != null)
            RefreshHPBar(cs.hpPercent);
    }

    public void RefreshHPBar(float value) => hpBar!.Fill = value;

    /// <summary>Health and shield. Where both are more than the bar holds, the shield covers its end.</summary>
    public void OnHpBarChange(float count, float max, float shield)
    {
        if (max <= 0 || SpSheild == null || SpSheildFull == null)
            return;
        var isOver = (count + shield) / max > 1;
        SpSheild.Alpha = shield > 0 ? 1 : 0;
        SpSheildFull.Alpha = shield > 0 && isOver ? 1 : 0;
        SpSheild.Fill = isOver ? shield / max : (count + shield) / max;
        SpSheild.Invert = isOver;
    }

    public void SetHPBarColor(bool isControllPlayer)
    {
        isSteered = isControllPlayer;
        hpBar!.SpriteName = isControllPlayer ? "xuetiao-chang" : "lanxuetiao-chang";
        selectEffect!.Active = isControllPlayer;
    }

    public void ShowPromptText(bool show, string text)
    {
        prompt!.Text = text;
        ShowPrompt(show);
    }

    /// <summary>They won't come back in this battle.</summary>
    public void HeroDeadCantReborn() => Fall(0, false);

    /// <summary>They can be called back after a while.</summary>
    public void HeroDead(float deadTime) => Fall(deadTime, false);

    /// <summary>They come back by themselves after a while.</summary>
    public void HeroDeadAutoReborn(float deadTime) => Fall(deadTime, true);

    /// <summary>They have just left the field, and rest.</summary>
    public void SwitchHeroCd()
    {
        left = whole = RestSeconds;
        mask!.Object.Active = true;
    }

    /// <summary>A fallen hero whose time has passed can be called back, or not; beside a player who steers in the story they come by themselves.</summary>
    public void SetState(bool isCanReborn)
    {
        if (PlayerIsAlive || left > 0)
            return;
        if (isCanReborn && StoryRules.IsStory && CharacterManager.IsSteered)
        {
            OnIconClick(); // nobody has to look down here in a fight
            return;
        }

        mask!.Object.Active = !isCanReborn;
        mask.Fill = 1;
        ShowPromptText(true, TI18N.GetLang(isCanReborn ? CanReturn : CantReturn));
    }

    /// <summary>Nobody may be steered yet, or they may.</summary>
    public void HeroLock(bool isLocked)
    {
        mask!.Object.Active = this.isLocked = isLocked;
        ShowPrompt(!isLocked);
    }

    public virtual void OnIconClick()
    {
        if (left > 0 || isLocked || UIManyPeople.instance.Alive() is not { } strip)
            return;
        if (PlayerIsAlive)
        {
            if (!isSteered)
                strip.SetMainPlayer(index, true);
            return;
        }

        if (!strip.IsCanReborn && !returnsAlone)
            return;
        Return();
        UIManyPeople.HeroReborn(index);
    }

    /// <summary>1234567 reads 1,234,567.</summary>
    public static string GetDamageValueStr(long damage) => FerrowUtil.Amount(damage);

    /// <summary>Face and health are read in the thick of a fight, all else before and after it; who has done how much, where teams are measured.</summary>
    public void ShowDetails(float alpha)
    {
        if (ZhukongLabel != null)
            ZhukongLabel.Alpha = alpha;
        if (DamageValueLabel != null)
            DamageValueLabel.Alpha = StoryRules.IsStory ? 0 : alpha;
    }

    protected override void OnStarted()
    {
        heroIconBtn!.onClick = OnIconClick;
        if (hpSpliter != null)
            hpSpliter.Object.Active = false;
    }

    protected override void OnFrame()
    {
        if (DamageValueLabel != null && character != null && character.TotalMakedDamage != shownDamage)
        {
            shownDamage = character.TotalMakedDamage;
            // The first night tells of each blow in larger numbers than these.
            DamageValueLabel.Text = shownDamage == 0 || Global.isFightGuide ? " " : TI18N.GetLang(DamageText) + GetDamageValueStr(shownDamage);
        }

        if (left <= 0)
            return;
        left -= Time.Delta;
        mask!.Fill = Math.Max(0, left / whole);
        ShowPromptText(true, ((int)Math.Max(0, left)).ToString(CultureInfo.InvariantCulture));
        if (left <= 0)
            TimeIsOver();
    }

    protected virtual void TimeIsOver()
    {
        if (PlayerIsAlive)
        {
            mask!.Object.Active = false;
            ShowPromptText(true, TI18N.GetLang(Ready));
        }
        else if (returnsAlone)
        {
            OnIconClick();
        }
        else
        {
            SetState(UIManyPeople.instance.Alive()?.IsCanReborn == true);
        }
    }

    private void ShowPrompt(bool isShown)
    {
        var isBeside = words != null && prompt!.Text is [not (>= '0' and <= '9'), ..];
        prompt!.Object.Active = isShown && !isBeside;
        if (words == null)
            return;
        words.Text = prompt.Text;
        words.Object.Active = isShown && isBeside;
        if (DamageValueLabel != null)
            DamageValueLabel.Object.Active = !words.Object.Active;
    }

    /// <summary>They stand on the field again.</summary>
    protected void Return()
    {
        PlayerIsAlive = true;
        mask!.Object.Active = false;
        ShowPromptText(false, "");
    }

    private void Fall(float seconds, bool isAlone)
    {
        (PlayerIsAlive, returnsAlone, left, whole) = (false, isAlone, seconds, Math.Max(1, seconds));
        RefreshHPBar(0);
        mask!.Object.Active = true;
        mask.Fill = 1;
        ShowPromptText(false, "");
    }
}

/// <summary>In lanes the fallen come back by themselves.</summary>
public sealed class UIHeroIconMoba : UIDungeonHeroIcon
{
    protected override void TimeIsOver()
    {
        if (PlayerIsAlive)
            base.TimeIsOver();
        else
            Return();
    }
}
