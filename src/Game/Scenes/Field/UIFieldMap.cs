using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lies over the large map of a field, and closes it.</summary>
public sealed class UIFieldMap : GUIBase
{
    /// <summary>The field's map, as its scene calls it.</summary>
    private const string Map = "FieldMap";

    public GUISingleButton backBtn;

    public override UIPanelID GetUIKey() => UIPanelID.none;

    protected override void Init()
    {
        base.Init();
        backBtn.onClick = static () =>
        {
            if (World.Find(Map) is { } map)
                map.Active = false;
        };
    }
}
