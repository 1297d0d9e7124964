using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows how far the player is through their level, and runs on when they gain experience.</summary>
public sealed class UIExpBar : GUIBase
{
    private const float SlowestStep = 0.005f;
    private const int StepsOfChange = 50;

    private static UIExpBar? instance;

    /// <summary>The glow at the end of the bar while it moves.</summary>
    public SceneObject? expEffect;

    public Sprite? progressBarUpSprite;

    /// <summary>How far the bar moves in a frame; a whole level is 1.</summary>
    public float expAddStep = 0.01f;

    public int expBarMaxLen = 1160;

    /// <summary>The player's experience has changed: the bar moves.</summary>
    private bool ExpressionChange;

    /// <summary>Experience that flew to the bar has arrived.</summary>
    private bool isMovingExpBar;

    private int m_lastExp, m_lastMaxExp, m_lastLevel;

    // Levels and the share of the next one: what the bar shows, and where it runs to.
    private float m_fCurExpPer, m_fDestExpPer;
    private float m_MoveSpeed;

    private static Roledata Role => playerData.GetInstance().selfData;

    public static UIExpBar? GetInstance() => instance.Alive();

    public override UIPanelID GetUIKey() => UIPanelID.UIExpBar;

    public void SetMoveHpBar() => isMovingExpBar = true;

    protected override void Init()
    {
        instance = this;
        m_lastMaxExp = Tables.Row<PlayerLevelUpNode>(Role.level)?.exp ?? 0;
        (m_lastExp, m_lastLevel) = (Role.exprience, Role.level);
        m_fCurExpPer = m_fDestExpPer = PositionOf(m_lastMaxExp);
        Draw(isMoving: false);
    }

    protected override void OnFrame()
    {
        ExpressionChange |= Role.exprience != m_lastExp;
        if (Role.exprience != m_lastExp || Role.level != m_lastLevel)
        {
            m_fDestExpPer = PositionOf(Role.maxExprience);
            m_MoveSpeed = (m_fDestExpPer - m_fCurExpPer) / StepsOfChange;
            (m_lastExp, m_lastLevel) = (Role.exprience, Role.level);
        }

        var isAhead = m_fDestExpPer > m_fCurExpPer;
        if (isAhead)
            expAddStep = MathF.Max(m_MoveSpeed, SlowestStep);
        if (!isMovingExpBar && (!ExpressionChange || TaskItemOnTaskReward.HasExpItem))
            return;
        if (isAhead)
            m_fCurExpPer = MathF.Min(m_fCurExpPer + expAddStep, m_fDestExpPer);
        else if (isMovingExpBar)
            isMovingExpBar = false;
        else
            ExpressionChange = false;
        Draw(isAhead);
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        expEffect = null;
        instance = null;
    }

    private static float PositionOf(int experienceOfLevel) =>
        Role.level + (experienceOfLevel > 0 ? (float)Role.exprience / experienceOfLevel : 0);

    private void Draw(bool isMoving)
    {
        if (progressBarUpSprite == null)
            return;
        var width = (int)((m_fCurExpPer - MathF.Floor(m_fCurExpPer)) * expBarMaxLen);
        progressBarUpSprite.Width = width;
        if (expEffect == null)
            return;
        expEffect.LocalPosition = new(width, 0, 0);
        expEffect.Active = isMoving;
    }
}
