using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The bar over a unit's head: health, what was lost just now, shield.</summary>
[PerScene]
public partial class HPBar : Component
{
    /// <summary>Each new bar lies below those before it.</summary>
    public static int currentDepth;

    private const string Invincible = "wudigxuetiao";

    /// <summary>What was lost stays pale for so long, and then follows by this share of the way each second.</summary>
    private const float Stays = 0.5f, Follow = 4;
    private const int HealthOfMark = 100, MostMarks = 20;

    /// <summary>A quiet bar stays so long after a blow of this share of all health, and comes and goes so quickly.</summary>
    private const float Told = 1.4f, Worth = 0.02f, Fades = 4;

    public Sprite? SpHp, SpMask, SpSheild, SpSheildFull;
    public Label? LaName;

    private SceneObject? immune, invincible;

    /// <summary>Its colour, while another one says that nothing hurts the unit.</summary>
    private string? usual;
    private SceneObject? ruler;
    private float currentValue = 1, toldValue = 1, toldShield, toldAt = float.NegativeInfinity, clear = 1;
    private Sprite[] parts = [];
    private int ruledHealth;

    /// <summary>In a crowd, bars are seen only of those to whom something happens.</summary>
    public bool IsQuiet { get; set; }

    /// <summary>Whose bar it is.</summary>
    public CharacterState? Unit { get; set; }

    /// <summary>Shares of the unit's full health.</summary>
    public void UpdateHPBar(float newValue, float shieldValue)
    {
        currentValue = newValue;
        if (Math.Abs(newValue - toldValue) > Worth || toldShield - shieldValue > Worth)
            (toldValue, toldShield, toldAt) = (newValue, shieldValue, Time.Seconds);
        toldShield = Math.Max(toldShield, shieldValue);
        SpHp!.Fill = newValue;
        if (SpMask!.Fill < newValue)
            SpMask.Fill = newValue;
        var isOver = newValue + shieldValue > 1;
        SpSheild!.Object.Active = shieldValue > 0;
        SpSheildFull!.Object.Active = shieldValue > 0 && isOver;
        if (shieldValue <= 0)
            return;
        SpSheild.Fill = isOver ? shieldValue : newValue + shieldValue;
        SpSheild.Depth = SpMask.Depth + (isOver ? 2 : 0);
    }

    /// <summary>Marks every hundred points of health, or twentieths of more.</summary>
    public void SetRuler(int maxHp)
    {
        if (ruledHealth == maxHp)
            return;
        ruledHealth = maxHp;
        if (ruler == null)
            ruler = Resource.CreatPrefabs("Ruler", Object, default, "HUD/");
        if (ruler == null || maxHp <= 0)
            return;
        var marks = Math.Min(MostMarks, maxHp / HealthOfMark);
        var width = SpHp!.Width;
        var step = maxHp < MostMarks * HealthOfMark ? width * HealthOfMark / maxHp : width / MostMarks;
        for (var i = 1; i <= ruler.ChildCount; i++)
        {
            var mark = ruler.GetChild(i - 1).GetComponent<Sprite>()!;
            mark.Alpha = i > marks ? 0 : i % 10 == 0 ? 0.8f : i % 5 == 0 ? 0.4f : 0.6f;
            mark.Object.LocalPosition = mark.Object.LocalPosition with { X = step * i - width / 2 };
        }
    }

    /// <summary>Nothing can hold the unit.</summary>
    public void ShowAndHideImmune(bool b)
    {
        if (immune != null && !(b && invincible.Alive() is { Active: true }))
            immune.Active = b;
    }

    /// <summary>Nothing can hurt it.</summary>
    public void ShowAndHideInvincible(bool b)
    {
        if (invincible == null)
            return;
        invincible.Active = b;
        if (b == usual is not null)
            return;
        (usual, SpHp!.SpriteName) = b ? (SpHp.SpriteName, Invincible) : (null, usual!);
    }

    public float GetHpProgress() => SpHp == null ? 0 : SpHp.Fill;

    protected override void OnCreated()
    {
        immune = Object.Find("ImmuneBg");
        invincible = Object.Find("InvincibleBg");
        parts = [.. Object.GetComponentsBelow<Sprite>(withInactive: true)];
    }

    /// <summary>A quiet bar comes with the first blow that it tells of.</summary>
    protected override void OnStarted() => Fade(IsQuiet ? 0 : 1, 1);

    /// <summary>What was lost while nobody saw the bar isn't told afterwards.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (SpMask.Alive() is { } mask)
            mask.Fill = currentValue;
    }

    protected override void OnFrame()
    {
        if (Unit.Alive() is { Invincible: false })
            ShowAndHideInvincible(false); // whatever has ended it
        Fade(IsQuiet && Time.Seconds - toldAt > Told ? 0 : 1, Fades * Time.Delta);
        if (SpMask != null && SpMask.Fill > currentValue && Time.Seconds - toldAt > Stays)
            SpMask.Fill = Math.Max(currentValue, SpMask.Fill + (currentValue - SpMask.Fill) * Math.Min(1, Follow * Time.Delta) - 0.001f);
    }

    private void Fade(float goal, float most)
    {
        if (clear == goal)
            return;
        clear = Maths.MoveTowards(clear, goal, most);
        foreach (var part in parts)
            part.Alpha = clear;
    }
}
