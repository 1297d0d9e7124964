using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A hero of a battle that two teams fight by themselves, with where they stand and what they did.</summary>
public sealed class ArenaPlayer
{
    /// <summary>1 for the player's side, 0 for the other.</summary>
    public uint groupIndx;
    public HeroData playerData = new();
    public SceneObject? playerTrans;

    /// <summary>Shows the hero at the edge of the screen; none where nobody watches.</summary>
    public TeamIcon? playerIcon;

    /// <summary>Dealt so far.</summary>
    public float damage;

    /// <summary>The seat within the line-up, from 0.</summary>
    public int numberIndex;

    /// <summary>What the seat gives: strengths by their buff.</summary>
    public IReadOnlyDictionary<long, float> bonus = new Dictionary<long, float>();
}
