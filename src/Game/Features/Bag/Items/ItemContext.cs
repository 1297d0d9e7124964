/*
 * Holds the values of one row for templates, each in a DataProperty with a plain property of like
 * name in front of it. Code that fills the row sets the plain property, which writes through to
 * the DataProperty that a template can bind to. The plain properties keep no copy, so both ways of
 * access give the same value. A click comes in through OnItemClicked, which hands the whole
 * context to whoever set m_OnItemClicked.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a row of achievements or rewards shows of an item, for templates to bind to.</summary>
public sealed class ItemContext : DataContext
{
    /// <summary>
    /// The start value of every string property, captions as well as sprites, so a property that is
    /// never set reads "bai" and not empty. It is also the frame that GetFrameByGradeType gives for
    /// a grade without one of its own.
    /// </summary>
    private const string Blank = "bai";

    /// <summary>Told when the row is clicked.</summary>
    public Action<ItemContext>? m_OnItemClicked;

    /// <summary>
    /// Apart from _idProperty, which holds a string; setting one does not change the other.
    /// </summary>
    public DataProperty<int> AchieveIdProperty { get; } = new();

    public DataProperty<int> scheduleProperty { get; } = new();

    public DataProperty<string> sp_handNameProperty { get; } = new(Blank);

    public DataProperty<string> IconNameProperty { get; } = new(Blank);

    public DataProperty<string> IconAtlasProperty { get; } = new(Blank);

    public DataProperty<string> TitleNameProperty { get; } = new(Blank);

    public DataProperty<string> DesProperty { get; } = new(Blank);

    public DataProperty<string> EndProperty { get; } = new(Blank);

    public DataProperty<string> sp_rewardProperty { get; } = new(Blank);

    public DataProperty<string> num_rewardProperty { get; } = new(Blank);

    public DataProperty<string> sp_shiProperty { get; } = new(Blank);

    public DataProperty<string> _idProperty { get; } = new(Blank);

    /// <summary>
    /// The plain property for this is Re_icon, not icon, and the attribute records that second
    /// name. The same holds for numProperty with Re_num and gradeProperty with Re_grade, so a
    /// rename must keep both names in step.
    /// </summary>
    [AlsoCalled(nameof(Re_icon))] public DataProperty<string> iconProperty { get; } = new(Blank);

    public DataProperty<string> reward_iconProperty { get; } = new(Blank);

    public DataProperty<string> Re_TitleProperty { get; } = new(Blank);

    [AlsoCalled(nameof(Re_num))] public DataProperty<string> numProperty { get; } = new(Blank);

    [AlsoCalled(nameof(Re_grade))] public DataProperty<string> gradeProperty { get; } = new(Blank);

    public DataProperty<string> Reach_numProperty { get; } = new(Blank);

    public DataProperty<string> Reach_iconProperty { get; } = new(Blank);

    /// <summary>
    /// Like the properties below, this has no field of its own: reading and writing both go to the
    /// DataProperty.
    /// </summary>
    public int AchieveId
    {
        get => AchieveIdProperty.Value;
        set => AchieveIdProperty.Value = value;
    }

    public int schedule
    {
        get => scheduleProperty.Value;
        set => scheduleProperty.Value = value;
    }

    public string sp_handName
    {
        get => sp_handNameProperty.Value;
        set => sp_handNameProperty.Value = value;
    }

    public string IconName
    {
        get => IconNameProperty.Value;
        set => IconNameProperty.Value = value;
    }

    public string IconAtlas
    {
        get => IconAtlasProperty.Value;
        set => IconAtlasProperty.Value = value;
    }

    public string TitleName
    {
        get => TitleNameProperty.Value;
        set => TitleNameProperty.Value = value;
    }

    public string Des
    {
        get => DesProperty.Value;
        set => DesProperty.Value = value;
    }

    public string End
    {
        get => EndProperty.Value;
        set => EndProperty.Value = value;
    }

    public string sp_reward
    {
        get => sp_rewardProperty.Value;
        set => sp_rewardProperty.Value = value;
    }

    public string num_reward
    {
        get => num_rewardProperty.Value;
        set => num_rewardProperty.Value = value;
    }

    public string sp_shi
    {
        get => sp_shiProperty.Value;
        set => sp_shiProperty.Value = value;
    }

    public string _id
    {
        get => _idProperty.Value;
        set => _idProperty.Value = value;
    }

    /// <summary>
    /// Writes iconProperty; reward_icon is a separate value despite the similar name.
    /// </summary>
    public string Re_icon
    {
        get => iconProperty.Value;
        set => iconProperty.Value = value;
    }

    public string reward_icon
    {
        get => reward_iconProperty.Value;
        set => reward_iconProperty.Value = value;
    }

    public string Re_Title
    {
        get => Re_TitleProperty.Value;
        set => Re_TitleProperty.Value = value;
    }

    /// <summary>
    /// Writes numProperty, not num_rewardProperty, and takes text, so a number must be formatted by
    /// the caller.
    /// </summary>
    public string Re_num
    {
        get => numProperty.Value;
        set => numProperty.Value = value;
    }

    public string Re_grade
    {
        get => gradeProperty.Value;
        set => gradeProperty.Value = value;
    }

    /// <summary>
    /// Separate from Re_num: setting one leaves the other as it was.
    /// </summary>
    public string Reach_num
    {
        get => Reach_numProperty.Value;
        set => Reach_numProperty.Value = value;
    }

    public string Reach_icon
    {
        get => Reach_iconProperty.Value;
        set => Reach_iconProperty.Value = value;
    }

    /// <summary>
    /// Does nothing when no listener is set. The listener gets this context, so one handler can
    /// serve many rows and tell them apart by AchieveId or _id.
    /// </summary>
    public void OnItemClicked() => m_OnItemClicked?.Invoke(this);
}
