using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The bar of a boss's health, in layers.</summary>
public abstract partial class BossBlood : Component
{
    public void ShowBlood(CharacterState cs) => NotYet.Built("BossBlood.ShowBlood");

    public void HideBlood() => NotYet.Built("BossBlood.HideBlood");
}
