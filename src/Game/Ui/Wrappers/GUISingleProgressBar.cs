using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a progress bar's caption tells: per cent, or the value and its maximum.</summary>
public enum ProgressState { FLOAT = 0, STRING = 1 }

/// <summary>A bar that shows a value against a maximum. Its filling is the child "up".</summary>
public abstract class ProgressBarBase : GUIComponentBase
{
    /// <summary>The value of a bar that nobody has set.</summary>
    protected const float Unset = 0.001f;

    private const string FillName = "up";

    /// <summary>Tells the new share whenever the bar moves.</summary>
    public VoidSingleProgressBar? onChange;

    public ProgressState state;

    /// <summary>Width of the filling when the bar is full.</summary>
    public int maxWidth;

    private Label? _label;

    /// <summary>The value that the bar shows.</summary>
    protected float _count;

    public delegate void VoidSingleProgressBar(float percent);

    public float currentValue { get; set; }

    public float maxValue { get; set; }

    public bool isEnabled
    {
        get => Enabled;
        set => Enabled = value;
    }

    protected float Share => maxValue == 0 ? 0 : currentValue / maxValue;

    protected int FullShare => (int)Math.Min(Share * maxWidth, maxWidth);

    /// <summary>Shows a value on the next frame.</summary>
    public void InValue(float current, float max)
    {
        _count = 0.01f;
        currentValue = current;
        maxValue = max;
    }

    protected override void Init()
    {
        _label = FindLabel();
        maxWidth = GetComponent<Widget>() is { } own ? (int)own.Width : 0;
        state = ProgressState.FLOAT;
    }

    protected T? FindFill<T>() where T : Widget
    {
        var fill = BrevikUtil.FindComponent<T>(Object, FillName);
        if (fill == null)
            return null;
        fill.MovePivot(Pivot.Left);
        fill.Width = 0;
        return fill;
    }

    protected override void OnFrame()
    {
        if (_count == currentValue)
            return;
        if (_label != null)
            _label.Text = Caption();
        _count = currentValue;
        Fill();
        onChange?.Invoke(Share);
    }

    /// <summary>Brings the filling to the value.</summary>
    protected abstract void Fill();

    private string Caption() => state == ProgressState.STRING
        ? string.Create(CultureInfo.InvariantCulture, $"{(long)currentValue:N0}/{maxValue:#,0.######}")
        : string.Create(CultureInfo.InvariantCulture, $"{MathF.Round(Share * 100)} %");
}

/// <summary>A progress bar of sprites. The one of the player's experience can run to its end and begin anew.</summary>
public class GUISingleProgressBar : ProgressBarBase
{
    private const string EffectName = "jingyanhuode_2";
    private const int StepWidth = 3;

    /// <summary>The glow at the tip of the experience bar.</summary>
    private static SceneObject? _eff;

    private Sprite? _up;

    /// <summary>The width that the filling runs to.</summary>
    private int ExpNum = 1;

    private bool isInit;
    private bool isExp = true;

    /// <summary>The filling runs to the end first and begins anew.</summary>
    private bool isUp;

    /// <summary>Lets the experience bar run on, while the game says that it does.</summary>
    public void ChangeExp()
    {
        if (!Game.isExp || _up == null)
            return;
        FindEffect();
        ShowEffect(true);
        if (isUp)
        {
            _up.Width += StepWidth;
            if (_up.Width < maxWidth)
                return;
            _up.Width = 1;
            isUp = false;
        }
        else if (_up.Width < ExpNum)
        {
            _up.Width = Math.Min(_up.Width + StepWidth, ExpNum);
        }
        else
        {
            ShowEffect(false);
            Game.isExp = false;
        }
    }

    protected override void Init()
    {
        base.Init();
        _up = FindFill<Sprite>();
        FindEffect();
        isExp = EffectHere != null;
        ShowEffect(false);
        ExpNum = 1;
        isInit = true;

        // A value that was given before the bar was first shown stays.
        if (_count != 0.01f)
            currentValue = _count = Unset;
        AddBoxCollider(false);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        ChangeExp();
    }

    protected override void Fill()
    {
        if (_up == null)
            return;
        if (_up.Kind == SpriteKind.Filled)
        {
            _up.Width = maxWidth;
            _up.Fill = Share;
        }
        else
        {
            if (isInit || !isExp)
                _up.Width = FullShare;
            isInit = false;
            ExpNum = FullShare;
            isUp |= ExpNum < _up.Width;
        }

        MoveEffect();
    }

    private SceneObject? EffectHere => _up == null ? null : _up.Object.Find(EffectName);

    private void FindEffect()
    {
        if (_eff == null)
            _eff = EffectHere;
    }

    private void ShowEffect(bool isShown)
    {
        if (_eff == null)
            return;
        _eff.Active = isShown;
        if (isShown)
            MoveEffect();
    }

    private void MoveEffect()
    {
        if (_eff == null || _up == null)
            return;
        _eff.LocalPosition = new Vector3(_up.Width, 0, 0);
        Game.wxpEffPosition = _eff.Position;
    }
}

/// <summary>A progress bar whose filling is a texture.</summary>
public class GUISingleProgressBarTextrue : ProgressBarBase
{
    private Picture? _up;

    protected override void Init()
    {
        base.Init();
        _up = FindFill<Picture>();
        currentValue = _count = Unset;
    }

    protected override void Fill()
    {
        if (_up != null)
            _up.Width = FullShare;
    }
}
