using Harbour.Engine;

namespace Harbour.Game;

// The unit's health, its end and what follows.
public sealed partial class CharacterState
{
    public int currentHp { get; set; }

    public int maxHp { get; set; }

    public float hpPercent => (float)currentHp / maxHp;

    /// <summary>How far it follows who flees.</summary>
    public float ChaseRange => CharData?.attrNode?.chase_range ?? 0;

    /// <summary>Takes health away, or gives some when <paramref name="count"/> is below 0.</summary>
    /// <param name="hType">How the number over its head looks.</param>
    /// <param name="isOtherPlayer">Another player's blow, told by the server.</param>
    public void Hp(int count, HUDType hType, bool showHUD, CharacterState? attackerCS, bool isOtherPlayer) => NotYet.Built("CharacterState.Hp");

    public void InitHp(int hp) => (maxHp, currentHp) = (hp, hp);

    /// <summary>Works out the most health that it can have; what it has moves along.</summary>
    public void InitMaxHp() => NotYet.Built("CharacterState.InitMaxHp");

    public void SetCurrentHp(int hp) => currentHp = hp;

    /// <summary>Heals a large part, at most every so often.</summary>
    public bool Restore(bool isAI) => NotYet.Built("CharacterState.Restore", false);

    /// <summary>The moment of a movement in which the weapon arrives.</summary>
    public void HitAction(string key) => NotYet.Built("CharacterState.HitAction");

    /// <summary>The moment of a movement that shakes the camera.</summary>
    public void ShakeAction(int count) => NotYet.Built("CharacterState.ShakeAction");

    public void HandleDieLogic(CharacterState? attacker, bool isStopSink) => NotYet.Built("CharacterState.HandleDieLogic");

    /// <summary>Stops or wakes what thinks and moves for the unit.</summary>
    public void DisableScripts(bool enable) => NotYet.Built("CharacterState.DisableScripts");

    /// <summary>Leaves nothing of a battle in the unit's record.</summary>
    public void ClearBattleData() => NotYet.Built("CharacterState.ClearBattleData");

    private void HpRegain()
    {
    }
}
