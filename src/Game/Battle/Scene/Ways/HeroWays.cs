using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// How the first five heroes want to be played. Each has one rule of their own, which the last blow of each row tells without a word. Only whoever is steered has it: on auto, and
/// as friends, they strike as their rows say.
/// </summary>
internal sealed class HeroWays
{
    private static readonly Dictionary<long, Func<CharacterState, HeroWay>> Known = new()
    {
        [201001000] = static rowan => new AllAround(rowan),
        [201001500] = static siskin => new InAndOut(siskin),
        [201001400] = static mira => new SetAlight(mira),
        [201000300] = static berit => new HauledIn(berit),
        [201000900] = static skerry => new BowledOver(skerry),
    };

    private HeroWay? way;

    /// <summary>How much harder or softer this blow is.</summary>
    public float WorthOf(CharacterState struck, CharacterState? attacker, SkillNode blow) => Of(attacker)?.WorthOf(struck, blow) ?? 1;

    /// <summary>A weapon lets go of what it shoots.</summary>
    public void OnShot(CharacterState hero)
    {
        if (hero.mCurSkillNode is { site: 0 } blow)
            Of(hero)?.OnShot(blow);
    }

    /// <summary>A weapon in somebody's hand arrives.</summary>
    public void OnStroke(CharacterState hero, long skill)
    {
        if (AISkillHandler.GetNode(skill) is { } blow && HeroWay.IsLast(blow))
            Of(hero)?.OnLastStroke(blow);
    }

    /// <summary>A blow has met a foe.</summary>
    public void OnBlow(CharacterState foe, CharacterState? attacker)
    {
        if (foe.LastBlow is { } blow && Of(attacker) is { IsSpreading: false } known)
            known.OnMet(foe, blow);
    }

    /// <summary>In each picture.</summary>
    public void Look() => way?.Look();

    private HeroWay? Of(CharacterState? attacker)
    {
        if (CharacterManager.Steered is not { } hero || hero != attacker)
            return null;
        if (way?.Hero != hero)
            way = Known.GetValueOrDefault(hero.heroId)?.Invoke(hero);
        return way;
    }
}

/// <summary>What one hero's blows do in the player's hands.</summary>
internal abstract class HeroWay(CharacterState hero)
{
    public CharacterState Hero => hero;

    /// <summary>It is striking others besides whom the blow has met.</summary>
    public bool IsSpreading { get; private set; }

    protected Vector3 Here => hero.Object.Position;

    public virtual float WorthOf(CharacterState struck, SkillNode blow) => 1;

    public virtual void OnShot(SkillNode blow) { }

    public virtual void OnLastStroke(SkillNode blow) { }

    public virtual void OnMet(CharacterState foe, SkillNode blow) { }

    public virtual void Look() { }

    public static bool IsLast(SkillNode blow) => blow is { site: 0, spell_motion: "attack3" };

    protected float DistanceTo(CharacterState foe) => Plaything.Flat(foe.Object.Position - Here).Length() - GameLibrary.GetExtendDis(foe);

    /// <summary>The blow meets others, too.</summary>
    /// <param name="share">What they get of it.</param>
    protected void Spread(SkillNode blow, IEnumerable<CharacterState> others, float share)
    {
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, blow, hero);
        worth!.skill_Damage *= share;
        IsSpreading = true;
        foreach (var other in others.ToArray())
            other.HitBy(blow, hero, worth, false, true);
        IsSpreading = false;
    }

    /// <summary>Shows an effect somewhere, or on somebody.</summary>
    protected static SceneObject? Show(string effect, Vector3 place, float seconds, SceneObject? on = null)
    {
        if (EffectPool.Instance.Spawn("Effect/Prefabs/" + effect, place, Quaternion.Identity, on.Alive() ?? EffectManager.EffectNip) is not { } shown)
            return null;
        shown.Active = true;
        EffectPool.Instance.Despawn(shown, seconds, true);
        return shown;
    }
}
