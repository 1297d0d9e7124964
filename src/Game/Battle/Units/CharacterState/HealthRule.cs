using BattleCore;

namespace Harbour.Game;

/// <summary>Whoever has a bar of his own at the top of the screen says himself what takes something from it. All others lose what a blow is worth.</summary>
public abstract class HealthRule
{
    /// <summary>What a blow costs that would cost so much otherwise, and what its number says; nothing where it is worth what it always is.</summary>
    public abstract (int Costs, int Says)? Bite(SkillNode blow, CharacterState? by, int wanted);

    /// <summary>What comes of a blow of whoever steers just now.</summary>
    public virtual BlowGrade Grade => BlowGrade.Good;

    /// <summary>What isn't such a bite costs so many times as much.</summary>
    public virtual float Pace => 1;

    /// <summary>Whoever takes it leaves him this share of all his health.</summary>
    public virtual float LeftBy(CharacterState? by, bool isBite) => 0;
}
