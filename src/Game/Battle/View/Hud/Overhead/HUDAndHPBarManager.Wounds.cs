using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What the player's hero loses is the clearest thing in the picture: their body flushes, and whatever else flashes, shines or is written around them gives way until one has read it.
/// </summary>
public sealed partial class HUDAndHPBarManager
{
    /// <summary>From this share of all health on a wound silences all else; smaller ones do by as much as they are.</summary>
    private const float Grave = 0.1f;

    /// <summary>How soon all else is back once it has been read, and how long the body is flushed.</summary>
    private const float ComesBack = 0.25f, Flushed = 0.5f;
    private const string Flush = "Effect/Prefabs/Hit/Wound";
    private float wound;

    /// <summary>How much all else gives way to the hero's wound now, from 0 to 1.</summary>
    internal static float Wound => IsHeroStruck ? instance!.wound * Math.Min(1, (instance.heroHitAt + WoundIsRead - Time.Seconds) / ComesBack) : 0;

    private void Feel(CharacterState hero, int lost)
    {
        var share = Math.Abs(lost) / (Grave * Math.Max(1, hero.maxHp));
        (wound, heroHitAt) = (Math.Min(1, Wound + share), Time.Seconds);
        if (share < 1 || BattleUtil.AddEffectTo(Flush, hero.Object, "", null, null) is not { } flush)
            return;
        flush.SetParent(hero.Object);
        flush.Active = true;
        EffectPool.Instance.Despawn(flush, Flushed, true);
    }
}
