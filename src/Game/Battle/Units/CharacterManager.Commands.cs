using Harbour.Engine;

namespace Harbour.Game;

// What the player wants of their heroes.
public sealed partial class CharacterManager
{
    /// <summary>The side of the player's heroes.</summary>
    public static uint playerGroupIndex = 1;

    /// <summary>The way that heroes walk by themselves.</summary>
    public SceneObject[]? autos;

    /// <summary>The player may command: a taunt forbids it.</summary>
    public bool canControl = true;

    /// <summary>A command waits until the hero has come near enough.</summary>
    public bool shouldMove;

    /// <summary>The enemy that the player touched.</summary>
    public CharacterState? lockedTarget;

    /// <summary>Which heroes are to gather, by hero.</summary>
    [NotContent] public Dictionary<long, bool> assembleOrderDic = [];

    /// <summary>Gives the player this unit to control.</summary>
    public void SetMainHero(CharacterState cs) => NotYet.Built("CharacterManager.SetMainHero");

    /// <summary>Passes control to another of the player's heroes.</summary>
    public void ChangePlayer(CharacterState _cs) => NotYet.Built("CharacterManager.ChangePlayer");

    /// <summary>The hero that a battle begins with.</summary>
    public HeroData? DefaultMainHeroData() => NotYet.Built<HeroData?>("CharacterManager.DefaultMainHeroData", null);

    /// <summary>Whom a unit turns on by itself; minds ask, too.</summary>
    public CharacterState? GetAttackTarget(float radius, CharacterState attacker) =>
        NotYet.Built<CharacterState?>("CharacterManager.GetAttackTarget", null);

    public void ChangePlayerAttackTargetTo(CharacterState? newTarget) => NotYet.Built("CharacterManager.ChangePlayerAttackTargetTo");

    /// <summary>A button was pressed: 0 nothing was cast yet, 1 cast, 2 cast and its next segment waits.</summary>
    public int PlayerSkill(SkillNode skillNode, int indexOfSkillArray) => NotYet.Built("CharacterManager.PlayerSkill", 0);

    /// <summary>Casts it now.</summary>
    public void PlayerSkill(SkillNode skillNode) => NotYet.Built("CharacterManager.PlayerSkill");

    public void SwitchAutoMode(bool isAuto) => NotYet.Built("CharacterManager.SwitchAutoMode");

    public void SetAssembleOrderState(long heroid, bool state) => NotYet.Built("CharacterManager.SetAssembleOrderState");

    public void SetAssembleOrderState(List<CharacterState> currentHero, bool state) =>
        NotYet.Built("CharacterManager.SetAssembleOrderState");
}
