/*
 * Keeps the state of toggles for filters. One component mirrors a toggle onto its tick mark, and
 * the other gathers the numbers of ticked boxes in a set, reading each number from the name of the
 * toggle that OnTabChanged is given.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The tick of a filter's box.</summary>
public sealed class OnEquipSettingToggleValueChange : Component
{
    private Toggle toggle;
    private SceneObject? tick;

    public void OnValueChange()
    {
        if (tick != null)
            tick.Active = toggle.IsOn;
    }

    protected override void OnStarted()
    {
        toggle = GetComponent<Toggle>()!;
        tick = Object.Find("isRightSprite");
        toggle.Changed += _ => OnValueChange();
        // Called once by hand, so that the mark fits the toggle before its first change.
        OnValueChange();
    }
}

/// <summary>A filter made of toggles.</summary>
public sealed class SmithFilterModel : Component
{
    private const string Boxes = "check2";

    public UIPanelID panleID;
    public RootContext View;
    public bool isBaiZhuagn;
    public int savedIndex;

    /// <summary>The numbers of the boxes that are ticked.</summary>
    public readonly HashSet<int> checks = [];

    private readonly SmithFilterContext m_Context = new();

    /// <summary>A toggle of the filter changed.</summary>
    public void OnTabChanged(Toggle toggle, string tabName)
    {
        var name = toggle.Object.Name;
        // The number is the last character of the trimmed name, so it lies between 0 and 9:
        // "check2_13" gives 3, and plain "check2" gives 2. Names with another start or without a
        // digit at the end are passed over.
        if (!name.StartsWith(Boxes, StringComparison.Ordinal)
            || !int.TryParse(name.Trim()[^1..], NumberStyles.None, CultureInfo.InvariantCulture, out var number))
            return;
        // A set takes repeated events for the same box without counting it twice.
        if (toggle.IsOn)
            checks.Add(number);
        else
            checks.Remove(number);
    }

    protected override void OnCreated()
    {
        View.SetContext(m_Context);
        m_Context.m_OnCloseClick = static _ => { };
    }

    /// <summary>What the filter's template binds to.</summary>
    public sealed class SmithFilterContext : DataContext
    {
        public OnBtnClickedDelegate? m_OnCloseClick;

        public void OnCloseClick() => m_OnCloseClick?.Invoke(this);
    }
}
