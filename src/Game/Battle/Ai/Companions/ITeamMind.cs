namespace Harbour.Game;

/// <summary>What a scene tells the heroes of a team, whichever way they fight.</summary>
public interface ITeamMind
{
    /// <summary>Whom it keeps to, and who else does; who isn't given stays as before.</summary>
    void SetOtherPlayer(CharacterState? mMainPlayer, CharacterState? mOtherPlayer);

    /// <summary>It fights for the player, who looks on.</summary>
    void SetMainPlayerAutoFight(bool isAuto);

    /// <summary>All on this one.</summary>
    void SetTarget(CharacterState? target);

    /// <summary>The player has set the team off: it lets go of all it has at this one.</summary>
    void JoinIn(CharacterState foe) { }

    /// <summary>All to the steered hero.</summary>
    void Assemble();

    /// <summary>Seconds until each of its skills is ready, the healing first.</summary>
    float[] GetSkillCd();
}
