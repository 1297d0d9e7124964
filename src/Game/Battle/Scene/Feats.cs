namespace Harbour.Game;

/// <summary>What only a hand does, never auto, as the rows of third stars number it (<c>DARES</c> in level_story.py).</summary>
internal enum Feats
{
    /// <summary>A great skill at a guest's tender spot; a skill that meets several.</summary>
    Spot = 1, Crowd,

    /// <summary>So many at once: calmed while the thing of the place had them busy, bowled over by one that rolls.</summary>
    Feast = 4, Bowled,

    /// <summary>The thing of the place has met the guest.</summary>
    Visit,

    /// <summary>Somebody who came for the cart never got to touch it.</summary>
    Robber,

    /// <summary>What turns a fight round went without a mistake: the first hat was his, each slice was golden, or it was over in no time.</summary>
    Hat,

    /// <summary>One of his first balls went back to him.</summary>
    ShotDown,
}
