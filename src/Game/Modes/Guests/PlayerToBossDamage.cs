using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>During the fight with a large guest: what the player has done, and the time that is left.</summary>
public sealed class PlayerToBossDamage : Component
{
    public static PlayerToBossDamage? instance;

    private Label? damageValue;

    public long currentValue { get; private set; }

    /// <summary>Adds to the player's damage.</summary>
    public void SetPlayerToBossDamageValue(long value)
    {
        currentValue += value;
        if (damageValue != null)
            damageValue.Text = UIDungeonHeroIcon.GetDamageValueStr(currentValue);
    }

    /// <summary>
    /// The neighbours are there, too: who of them has done most today, and what the player has to do in this fight to be before
    /// them.
    /// </summary>
    public void ShowHelp(string name, long value)
    {
        if (Object.Find("Neighbours") is not { } help)
            return;
        help.Active = value > 0;
        help.Find<Label>("Caption").Text = ChatText.Name(name);
        help.Find<Label>("Label").Text = UIDungeonHeroIcon.GetDamageValueStr(value);
    }

    protected override void OnCreated()
    {
        instance = this;
        damageValue = Object.Find("Damage")?.GetComponent<Label>();
        if (damageValue != null)
            damageValue.Text = currentValue.ToString(CultureInfo.InvariantCulture);
    }
}
