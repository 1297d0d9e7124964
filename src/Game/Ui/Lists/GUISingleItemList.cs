using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A row of a list: knows its place, binds its widgets by their names and shows what the list hands it.</summary>
public class GUISingleItemList : GUIComponentBase
{
    private const int Minute = 60;
    private const int Hour = 60 * Minute;
    private const int Day = 24 * Hour;
    private const int Year = 365 * Day;

    /// <summary>Told the row's place when it is clicked.</summary>
    public VoidItemList? onClick;

    /// <summary>The sprite on the row's own object.</summary>
    public Sprite? A_Sprite;

    public bool isInit;

    /// <summary>The widget that was bound last.</summary>
    protected GUIComponentBase? cop;

    public delegate void VoidItemList(int index);

    /// <summary>Place in the list, from 0.</summary>
    public int index { get; set; }

    /// <summary>Shows an object of the list's data.</summary>
    public virtual void Info(object? obj)
    {
    }

    /// <summary>Lets go of everything; also when the row is destroyed.</summary>
    public virtual void Clear() => cop = null;

    protected override void Init()
    {
        A_Sprite = GetComponent<Sprite>();
        onComponentClick = OnComponentClick;
        onComponentHover = OnComponentHover;
        InitComponent(false);
    }

    protected override void OnStart() => ShowHandler();

    protected override void OnDestroyed() => Clear();

    /// <summary>Gives each public field the widget of its name, its first letter a capital.</summary>
    protected virtual void InitComponent(bool isFindChild)
    {
        cop = WidgetFields.Bind(this, isFindChild);
        InitItem();
    }

    protected virtual void OnComponentClick() => onClick?.Invoke(index);

    protected virtual void OnComponentHover(bool state)
    {
    }

    /// <summary>Once, when the row's widgets are bound.</summary>
    protected virtual void InitItem()
    {
    }

    /// <summary>On the first frame, and each time the list has handed out its data.</summary>
    protected virtual void ShowHandler()
    {
    }

    /// <summary>How long ago something was, in the largest fitting unit.</summary>
    protected static string TimeConversion(string seconds)
    {
        var passed = int.Parse(seconds, CultureInfo.InvariantCulture);
        var (unit, key) = passed switch
        {
            <= Minute => (1, 102215),
            <= Hour => (Minute, 102216),
            <= Day => (Hour, 102217),
            <= Year => (Day, 102218),
            _ => (Year, 102220),
        };
        return FerrowUtil.Ago(passed / unit, key);
    }
}
