using Harbour.Engine;

namespace Harbour.Game;

// What shows the unit's health, and how a hit colours it.
public sealed partial class CharacterState
{
    public HPBar? hpBar;

    public void AddHpBar(bool isShowName) => NotYet.Built("CharacterState.AddHpBar");

    public void RefreshHpBar()
    {
    }

    public void SetHpBarEnable(bool b) => NotYet.Built("CharacterState.SetHpBarEnable");

    /// <summary>Green for whom the player controls, blue for the others.</summary>
    public void ChangeHPBarColor(bool isGreen) => NotYet.Built("CharacterState.ChangeHPBarColor");

    public void DeleteHpAndHud(float HpBarDelay, float HudDelay)
    {
    }

    /// <summary>The flash of a hit.</summary>
    public void SkinSlish() => NotYet.Built("CharacterState.SkinSlish");

    private void ShowFullBar()
    {
    }

    /// <summary>A fallen hero fades.</summary>
    private void SetHeroDeathEffect() => NotYet.Built("CharacterState.SetHeroDeathEffect");
}
