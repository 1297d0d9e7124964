using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A hero in a fight that goes by itself.</summary>
public partial class Player_AutoAI : BasePlayerAI;

/// <summary>A companion of the hero whom the player steers.</summary>
public partial class Player_ManyPeopleAI : Player_AutoAI
{
    /// <summary>Whom it keeps to; who isn't given stays as before.</summary>
    public void SetOtherPlayer(CharacterState? mMainPlayer, CharacterState? mOtherPlayer) => NotYet.Built("Player_ManyPeopleAI.SetOtherPlayer");

    /// <summary>All on this one.</summary>
    public void SetTarget(CharacterState? target) => NotYet.Built("Player_ManyPeopleAI.SetTarget");

    /// <summary>Gather around the main hero.</summary>
    public void Assemble() => NotYet.Built("Player_ManyPeopleAI.Assemble");

    public void SetMainPlayerAutoFight(bool isAuto) => NotYet.Built("Player_ManyPeopleAI.SetMainPlayerAutoFight");

    public float[] GetSkillCd() => aiSkillHandler.GetSkillCd();
}

