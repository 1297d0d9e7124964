using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Siskin wants room: her arrows are strong from afar and weak at arm's length. The last of a row makes room: it throws back whoever is far off, and whoever is after her at arm's length.
/// Where the player steers she springs away as she does so; whoever steers nowhere finds her where they have put her. Off whom she lands on with her great skill she always springs. She never leaves a place that somebody asks for.
/// </summary>
internal sealed class InAndOut(CharacterState hero) : HeroWay(hero)
{
    private const float Beside = 0.9f, Far = 1.6f, Weak = 0.7f, Strong = 1.45f;
    private const float Leap = 2.4f, LeastLeap = 1, LeapSeconds = 0.24f, High = 0.55f;
    private const float FullDraw = 1.5f, PuffSeconds = 1, PushSeconds = 0.3f;

    /// <summary>How many degrees lie between the ways that she considers, and how near they come to the one that the player steers.</summary>
    private const int Turn = 30;
    private const int GreatSkill = 4;
    private const float Aim = 0.7f;

    /// <summary>More room than this isn't better, and what each pace out of sight takes from it.</summary>
    private const float MostRoom = 2.4f, OutOfPicture = 0.6f;

    private float landedAt = float.MinValue;

    public override float WorthOf(CharacterState struck, SkillNode blow) => DistanceTo(struck) switch
    {
        >= Far => Strong,
        < Beside when blow.site == 0 => Weak,
        _ => 1,
    };

    public override void OnShot(SkillNode blow)
    {
        var isFull = Hero.attackTarget.Alive() is { } target && DistanceTo(target) >= Far;
        if (isFull)
            FightSounds.Tell("full-draw", Hero);
        if (Hero.emission.Alive()?.et.Alive()?.Object.GetComponent<EffectPlayer>() is { } arrow)
            arrow.Size = isFull ? FullDraw : 1; // arrows are used again

        var near = blow.IsLastOfRow ? BattleUtil.FoesNear(Here, Far + Beside).Where(foe => DistanceTo(foe) < Beside && foe.attackTarget == Hero && !foe.IsOpen).ToArray() : [];
        if (near.Length > 0)
            SpringFrom(near);
    }

    public override void OnMet(CharacterState foe, SkillNode blow)
    {
        if (blow.site == GreatSkill && Time.Seconds > landedAt + PuffSeconds)
        {
            landedAt = Time.Seconds;
            SpringFrom([foe], isSkill: true);
        }

        if (blow.IsLastOfRow && DistanceTo(foe) >= Far)
            Push(foe);
    }

    /// <summary>
    /// Kicks off whoever is beside her, and springs where the player steers, or after a skill to where most room is: rather to the side or over them than out of the picture, but never past somebody large, who would hide her.
    /// </summary>
    private void SpringFrom(CharacterState[] near, bool isSkill = false)
    {
        if (SceneBaseManager.WantsHeroThere)
            return;
        var steered = TouchHandler.GetInstance().IsTouched(TOUCH_KEY.Run) ? BattleUtil.Flat(TouchHandler.GetInstance().mOffset) : default;
        if (steered == default && !isSkill)
        {
            KickOff(near);
            return;
        }

        var foes = BattleUtil.FoesNear(Here, 2 * Leap).Select(static foe => foe.Object.Position).ToArray();
        var into = ThirdCamera.instance.Alive()?.IntoPicture ?? default;
        var (target, large) = ((Hero.attackTarget.Alive() ?? near[0]).Object.Position, Array.Find(near, static foe => BattleUtil.IsBoss(foe.CharData)));
        var best = (Way: Vector3.Zero, Worth: float.MinValue);
        for (var turn = 0; turn < 360; turn += Turn)
        {
            var way = Maths.Towards(turn, Leap);
            if (steered != default && Vector3.Dot(way, steered) < Aim * Leap * steered.Length())
                continue;
            if (Navigation.Ray(Here, Here + way, out var edge, Navigation.WalkMask))
                way = BattleUtil.Flat(edge.Position - Here);
            if (way.Length() < LeastLeap || EffectBossWarn.IsMarkedFor(Hero, Here + way) || !isSkill && CharacterManager.IsHeldAtRim(Hero, way))
                continue;
            var worth = Math.Min(MostRoom, foes.Select(foe => BattleUtil.Flat(foe - Here - way).Length()).DefaultIfEmpty(MostRoom).Min()) - Math.Max(0, HiddenBy(way)) * OutOfPicture
                - Math.Max(0, BattleUtil.Flat(target - Here - way).Length() - Hero.AttackRange);
            if (worth > best.Worth)
                best = (way, worth);
        }

        if (best.Way == default)
            return;
        Carried.Begin(Hero, best.Way, LeapSeconds, High);
        KickOff(near);

        float HiddenBy(Vector3 way) => large == null ? -Vector3.Dot(way, into) : Vector3.Dot(Here + way - large.Object.Position, into);
    }

    private void KickOff(CharacterState[] near)
    {
        Show("Ways/spring", (Here + near[0].Object.Position) / 2, PuffSeconds);
        FightSounds.Tell("spring", Hero);
        foreach (var foe in near)
        {
            foe.GetComponent<ModelRenderer>().Alive()?.Act("stagger", isQuick: true); // one sees whom she has kicked
            Push(foe);
        }
    }

    private void Push(CharacterState foe)
    {
        if (!BattleUtil.IsBoss(foe.CharData))
            SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.KnockBack, PushSeconds, foe, Hero, null, 1, true);
    }
}
