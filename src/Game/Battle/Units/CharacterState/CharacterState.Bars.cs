using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What shows the unit's health, and how a hit colours it.
public sealed partial class CharacterState
{
    private const float CompanionsBar = 0.65f;

    /// <summary>How far a blow throws a body of usual height, and a critical one or a skill. Whoever strikes from nearer than the reach has met it with the weapon.</summary>
    private const float Throw = 0.3f, HardThrow = 0.5f, HeroThrow = 0.1f, LastThrow = 1.15f, UsualHeight = 1.3f, ArmsReach = 2;

    /// <summary>So long somebody large stands firm after they have reeled, and anybody after they have flinched.</summary>
    private const float Steady = 2.4f, Firm = 0.6f;
    private float steadyUntil;

    /// <summary>When whoever falls lies there, and how strongly the picture shakes when a boss does.</summary>
    private const float FallSeconds = 0.4f;
    private const int HeavyFall = 6, Puffs = 6;
    private const float Large = 1.3f;
    private const string FallEffect = "Effect/Prefabs/Monster/fall";

    private const float FlashSeconds = 0.15f, WholeFlash = 1400;

    /// <summary>The player's heroes are hit all the time: they keep their colours.</summary>
    private const float HerosFlash = 0.2f;

    /// <summary>A tower's bar stands clear of the heroes before it.</summary>
    private const float OverRoof = 2.3f;

    public HPBar? hpBar;

    public void AddHpBar(bool isShowName)
    {
        if (HUDAndHPBarManager.instance.Alive() is not { } screen || CharData is not { } data || hpBar != null
            || ResourceManager.Instance.LoadPrefab("HUD/HP Bar") is not { } template)
            return;
        var anchor = new SceneObject("HP Point", Object) { LocalPosition = BarPlace() };
        var bar = template.Copy(screen.Object);
        hpBar = bar.GetComponent<HPBar>()!;
        bar.GetComponent<UIFollowTarget>()!.target = anchor;
        screen.AddHUDAndHP(bar, state);
        HPBar.currentDepth -= 5;
        foreach (var sprite in bar.GetComponentsBelow<Sprite>(withInactive: true))
            sprite.Depth += HPBar.currentDepth;
        if (state == Modestatus.Monster)
            bar.LocalScale = new Vector3(0.5f, 0.5f, 1);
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
        SetFlash(Math.Min(state == Modestatus.Player ? HerosFlash : 1, (CharData?.attrNode?.Blink ?? 0) / WholeFlash));
        CancelCalls(ReColor);
        CallLater(ReColor, FlashSeconds);
    }

    /// <summary>
    /// Both bodies halt where the weapon arrives, and whoever is struck is thrown back a little: in the picture alone, the fight goes on.
    /// </summary>
    private void ShakeBy(CharacterState attacker, bool isHard)
    {
        if (attacker == null || state == Modestatus.Tower)
            return;
        var way = (Object.Position - attacker.Object.Position) with { Y = 0 };
        var far = way.Length();
        if (far < 0.01f)
            return;
        var weight = Math.Max(1, ThirdCamera.HeightOf(Object) / UsualHeight);
        // Whom one steers stays where one has put them, on their own arrow.
        var thrown = IsMainHero ? HeroThrow : isHard ? HardThrow : Throw;
        foreach (var skin in skins)
        {
            if (skin != null)
                skin.Shake(way / far * (thrown / weight));
        }

        if (isHard && state == Modestatus.Boss)
            Stagger();
        else if (state != Modestatus.Boss)
            Recoil("flinch");
        if (attacker.IsMainHero && far < ArmsReach * weight)
        {
            foreach (var skin in attacker.skins)
            {
                if (skin != null)
                    skin.Shake(Vector3.Zero);
            }
        }
    }

    /// <summary>A hard blow makes somebody large reel, now and then, and never while they wind up: that is what one watches them for.</summary>
    private void Stagger() => Give("stagger", Steady, isQuick: false);

    /// <summary>A blow is felt, or slipped: the body gives way at once, while the feet stand or run on.</summary>
    private void Recoil(string how) => Give(how, Firm, isQuick: true);

    private void Give(string how, float pause, bool isQuick)
    {
        if (Time.Seconds < steadyUntil || GetComponent<Animator>().Alive()?.Current().State?.Name is not ("Idle" or "Prepare" or "Run"))
            return;
        steadyUntil = Time.Seconds + pause;
        foreach (var skin in skins)
            skin.Alive()?.Act(how, isQuick);
    }

    /// <summary>The last blow throws a plain foe off its feet, away from whoever gave it, but into no wall; large ones drop where they are. One sees it; the rules don't.</summary>
    private void ThrowDown(CharacterState? attacker)
    {
        if (state is not (Modestatus.Monster or Modestatus.Boss) || LastDeeds.ContainsKey(GetMobaName()))
            return;
        CallLater(Thud, FallSeconds);
        if (attacker == null || state == Modestatus.Boss)
            return;
        var way = (Object.Position - attacker.Object.Position) with { Y = 0 };
        if (way.Length() < 0.01f)
            way = -Object.Forward;
        way = Vector3.Normalize(way) * (LastThrow / Math.Max(1, ThirdCamera.HeightOf(Object) / UsualHeight));
        if (Navigation.Ray(Object.Position, Object.Position + way, out var wall))
            way = (wall.Position - Object.Position) with { Y = 0 };
        foreach (var skin in skins)
        {
            if (skin != null)
                skin.Throw(way);
        }
    }

    /// <summary>The body meets the ground; of a large one the picture shakes.</summary>
    private void Thud()
    {
        if (GetComponent<ModelRenderer>() is not { } body)
            return;
        var size = Math.Clamp(ThirdCamera.HeightOf(Object) / UsualHeight, 0.6f, 2);
        Dust(body.Lying, size);
        // What rises below a large body wouldn't be seen.
        for (var i = 0; size > Large && i < Puffs; i++)
            Dust(body.Lying + Vector3.Transform(Vector3.UnitZ * size, Maths.Turn(360f * i / Puffs, Vector3.UnitY)), size);
        if (state == Modestatus.Boss)
            ThirdCamera.instance.Alive()?.DoShake(HeavyFall);
    }

    private static void Dust(Vector3 place, float size)
    {
        if (EffectPool.Instance.Spawn(FallEffect, place, Quaternion.Identity, EffectManager.EffectNip) is not { } dust)
            return;
        dust.LocalScale = new Vector3(size);
        EffectPool.Instance.Despawn(dust, 1, true);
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

    /// <summary>Over the head: of monsters as high as they are, of heroes a pace up, of bosses over their faces.</summary>
    private Vector3 BarPlace() => state switch
    {
        Modestatus.Monster => new Vector3(0, Math.Max(CharData?.attrNode?.modelNode?.colliderHeight ?? 0.4f, ThirdCamera.HeightOf(Object) / Object.LocalScale.Y) + 0.1f, 0),
        Modestatus.Tower => new Vector3(0, OverRoof, 0),
        Modestatus.Boss => new Vector3(0, Math.Max(1, ThirdCamera.HeightOf(Object) / Object.LocalScale.Y + 0.1f), 0),
        _ => new Vector3(0, 1, 0),
    };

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
        if (!GameLibrary.CheckSceneArena())
        {
            EffectPool.Instance.Despawn(Object, true);
            return;
        }

        foreach (var skin in skins)
            skin.Tint = skin.Tint.WithAlpha(0);
    }
}
