using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What shows the unit's health, and how a hit colours it.
public sealed partial class CharacterState
{
    private const float CompanionsBar = 0.6f, FoesBar = 0.42f;

    private const float FlashSeconds = 0.15f, WholeFlash = 5000;

    /// <summary>A tower's bar stands clear of the heroes before it.</summary>
    private const float OverRoof = 2.3f;

    private const float OverHead = 0.1f;

    public HPBar? hpBar;

    /// <summary>On courts everybody reckons with everybody's health.</summary>
    private static bool IsInMatch => SceneBaseManager.instance.Alive() is { Kind.IsMatch: true };

    public void AddHpBar(bool isShowName)
    {
        if (HUDAndHPBarManager.instance.Alive() is not { } screen || CharData is not { } data || hpBar != null
            || ResourceManager.Instance.LoadPrefab("HUD/HP Bar") is not { } template)
            return;
        var anchor = new SceneObject("HP Point", Object) { LocalPosition = BarPlace() };
        var bar = template.Copy(screen.Object);
        hpBar = bar.GetComponent<HPBar>()!;
        hpBar.Unit = this;
        bar.GetComponent<UIFollowTarget>()!.target = anchor;
        screen.AddHUDAndHP(bar, state);
        HPBar.currentDepth -= 5;
        foreach (var sprite in bar.GetComponentsBelow<Sprite>(withInactive: true))
            sprite.Depth += HPBar.currentDepth;
        if (state == Modestatus.Monster)
            bar.LocalScale = new Vector3(FoesBar, FoesBar, 1);
        else if (GameLibrary.isPVP3)
            bar.LocalScale = new Vector3(CompanionsBar, CompanionsBar, 1);
        hpBar.IsQuiet = GameLibrary.isPVP3 || state == Modestatus.Monster && !IsInMatch;
        var isFoe = groupIndex is 0 or (>= 99 and <= 101);
        var look = state == Modestatus.Monster ? isFoe ? "xiaoguaixuetiao" : "xiaoguaixuetiao-lv" : groupIndex == 0 ? "hongxuetiao" : "lvxuetiao";
        hpBar.SpHp!.SpriteName = look;
        hpBar.LaName!.Alpha = isShowName && BattleUtil.IsHeroTarget(this) ? 1 : 0;
        hpBar.LaName.Text = data.attrNode?.name ?? "";
        if (!BattleUtil.IsHeroTarget(this) && state != Modestatus.Tower)
            bar.Active = false; // until something happens to it
        else
            InitHpBarValue();
    }

    /// <summary>Shows what has become of its health, wherever that is shown.</summary>
    public void RefreshHpBar()
    {
        if (CharData is null || maxHp <= 0)
            return;
        if (GameLibrary.bossBlood.Alive() is { } bossBar && (state == Modestatus.Boss || bossBar.Boss == this))
            bossBar.ShowBlood(this);
        if (SceneBaseManager.instance.Alive() is { } scene)
            scene.ShowHealth(this);
        if (hpBar == null)
            return;
        SetHpBarEnable(!Invisible || groupIndex != 0);
        InitHpBarValue();
    }

    public void SetHpBarEnable(bool b)
    {
        if (hpBar != null)
            hpBar.Object.Active = b && Enabled;
    }

    /// <summary>Green for whom the player controls, blue and smaller for the others.</summary>
    public void ChangeHPBarColor(bool isGreen)
    {
        if (hpBar == null)
            return;
        hpBar.SpHp!.SpriteName = isGreen ? "lvxuetiao" : "lanxuetiao";
        hpBar.IsQuiet = !isGreen && !IsInMatch;
        var size = isGreen ? 1 : CompanionsBar;
        hpBar.Object.LocalScale = new Vector3(size, size, 1);
    }

    public void DeleteHpAndHud(float HpBarDelay, float HudDelay)
    {
        if (hpBar != null)
            hpBar.Object.Destroy(HpBarDelay);
        hpBar = null;
        if (HUDAndHPBarManager.instance.Alive() is { } screen)
            screen.DestroyHUD(Object, HudDelay);
        if (state == Modestatus.Boss && GameLibrary.bossBlood.Alive() is { } bossBar)
            bossBar.HideBlood();
    }

    /// <summary>The flash of a hit.</summary>
    public void SkinSlish()
    {
        SetFlash((CharData?.attrNode?.Blink ?? 0) / WholeFlash);
        CancelCalls(ReColor);
        CallLater(ReColor, FlashSeconds);
    }

    private void ReColor() => SetFlash(0);

    private void SetFlash(float strength)
    {
        foreach (var skin in skins)
        {
            if (skin != null)
                skin.Blink = strength;
        }
    }

    /// <summary>Close over the head: seen from low down it would lie on whoever stands behind them. On open maps somebody may sit on a mount.</summary>
    private Vector3 BarPlace()
    {
        var head = ThirdCamera.HeightOf(Object) / Object.LocalScale.Y;
        return new Vector3(0, state switch
        {
            Modestatus.Monster => (head > 0 ? head : CharData?.attrNode?.modelNode?.colliderHeight ?? 0.4f) + OverHead,
            Modestatus.Tower => OverRoof,
            Modestatus.Boss => Math.Max(1, head + OverHead),
            _ => head == 0 || ThirdCamera.IsOnOpenMap ? 1 : Math.Max(Math.Min(1, head + OverHead), OverHat),
        }, 0);
    }

    /// <summary>Chosen hats are tall, and a bar across a face hides both; 0 without one.</summary>
    private float OverHat => GetComponent<ModelRenderer>() is { Worn: { Length: > 0 } worn, Model: { } model } && model.HeightWith(worn) is var high && high > model.Plain.High.Y ? high + OverHead : 0;

    private void InitHpBarValue()
    {
        if (hpBar != null)
            hpBar.UpdateHPBar(hpPercent, mMagicShields / maxHp);
    }

    private void ShowFullBar()
    {
        if (hpBar != null && !GameLibrary.CheckSceneExpedition())
            InitHpBarValue();
    }

    /// <summary>A fallen hero leaves; in arenas only the picture does.</summary>
    private void SetHeroDeathEffect()
    {
        if (SceneBaseManager.instance.Alive()?.Keeps(this) == true)
        {
            CallLater(SetHeroDeathEffect, HeroSeconds);
            return;
        }

        if (!GameLibrary.CheckSceneArena())
        {
            EffectPool.Instance.Despawn(Object, true);
            return;
        }

        foreach (var skin in skins)
            skin.Tint = skin.Tint.WithAlpha(0);
    }
}
