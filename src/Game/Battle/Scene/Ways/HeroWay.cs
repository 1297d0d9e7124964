using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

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

    protected float DistanceTo(CharacterState foe) => BattleUtil.V3ToV2Dis(foe.Object.Position, Here) - GameLibrary.GetExtendDis(foe);

    /// <summary>The blow meets others, too.</summary>
    /// <param name="share">What they get of it.</param>
    protected void Spread(SkillNode blow, IEnumerable<CharacterState> others, float share)
    {
        IsSpreading = true;
        foreach (var other in others.ToArray())
            AlsoStrike(hero, blow, other, share);
        IsSpreading = false;
    }

    /// <summary>Somebody feels a part of a blow that wasn't meant for them.</summary>
    public static void AlsoStrike(CharacterState hero, SkillNode blow, CharacterState other, float share)
    {
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, blow, hero);
        worth!.skill_Damage *= share;
        other.HitBy(blow, hero, worth, false, true);
    }

    /// <summary>Shows an effect somewhere, or on somebody.</summary>
    protected static SceneObject? Show(string effect, Vector3 place, float seconds, SceneObject? on = null) => EffectPool.Instance.Show("Effect/Prefabs/" + effect, place, seconds, on);
}
