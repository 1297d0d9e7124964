using Harbour.Engine;

namespace Harbour.Game;

// What single heroes do differently.
public sealed partial class CharacterState
{
    /// <summary>Starts the cooldown of the buttons anew.</summary>
    public void ResetBtnCD(CharacterState cs) => NotYet.Built("CharacterState.ResetBtnCD");

    /// <summary>Which cast in its present order a skill's place has.</summary>
    public int GetCastIndexBySite(int site) => NotYet.Built("CharacterState.GetCastIndexBySite", 0);

    private void AddHeroPassives()
    {
    }
}
