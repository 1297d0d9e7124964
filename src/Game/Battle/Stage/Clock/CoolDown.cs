using BattleCore;

namespace Harbour.Game;

/// <summary>Something that needs a number of ticks before it can be done again.</summary>
public abstract class ICoolDownObject
{
    private int m_nCoolDown, m_nCdRemain;

    protected ICoolDownObject(int cd = 0) => m_nCoolDown = cd;

    protected ICoolDownObject(Stage stage, int cd = 0) : this(cd) => StageManager.Instance.CurStage = stage;

    public bool IsInCoolDown() => m_nCdRemain > 0;

    public int GetCdRemain() => m_nCdRemain;

    public int GetCD() => m_nCoolDown;

    /// <summary>Ready at once, without a notice.</summary>
    public void ClearCoolDown() => m_nCdRemain = 0;

    /// <summary>Starts cooling down; the running stage counts the ticks.</summary>
    public void SetCoolDown(int cd)
    {
        m_nCoolDown = m_nCdRemain = cd;
        OnEnterCoolDown(cd, cd);
        if (StageManager.Instance.CurStage != null)
            CoolDownObjectMgr.Instance.RegisterObject(this);
    }

    public void ModifyCoolDown(int value) => Refresh(m_nCdRemain + value, m_nCoolDown + value);

    /// <summary>Longer or shorter by a share: -0.5 halves it.</summary>
    public void ModifyCoolDown(float value)
    {
        var factor = value + 1;
        Refresh(SMath.Mathf.CeilToInt(factor * m_nCdRemain), SMath.Mathf.CeilToInt(factor * m_nCoolDown));
    }

    public virtual void Tick()
    {
        if (m_nCdRemain > 0 && --m_nCdRemain == 0)
            OnExitCoolDown();
    }

    public virtual void OnEnterCoolDown(int leftTicks, int cd) { }

    public virtual void OnExitCoolDown() { }

    public virtual void OnFreshCoolDown(int newTicks, int cd) { }

    public void Dispose()
    {
        if (StageManager.Instance.CurStage != null)
            CoolDownObjectMgr.Instance.UnregisterObject(this);
    }

    protected void _BeginCoolDown()
    {
        m_nCdRemain = m_nCoolDown;
        OnEnterCoolDown(m_nCdRemain, m_nCoolDown);
    }

    private void Refresh(int remain, int cd)
    {
        if (remain >= 0 && cd >= 0)
        {
            (m_nCdRemain, m_nCoolDown) = (remain, cd);
            OnFreshCoolDown(remain, cd);
            return;
        }

        m_nCdRemain = m_nCoolDown = 0;
        OnExitCoolDown();
    }
}

/// <summary>Counts the ticks of everything that cools down.</summary>
public sealed class CoolDownObjectMgr : Singleton<CoolDownObjectMgr>
{
    private readonly List<ICoolDownObject> m_objs = [];
    private readonly List<ICoolDownObject> ticking = [];

    public void RegisterObject(ICoolDownObject obj)
    {
        if (!m_objs.Contains(obj))
            m_objs.Add(obj);
    }

    public void UnregisterObject(ICoolDownObject obj) => m_objs.Remove(obj);

    /// <summary>Walks a copy: an object that is ready may start or end others.</summary>
    public void Tick()
    {
        ticking.AddRange(m_objs);
        try
        {
            foreach (var obj in ticking)
            {
                obj.Tick();
                if (!obj.IsInCoolDown())
                    m_objs.Remove(obj);
            }
        }
        finally
        {
            ticking.Clear(); // whoever is left in it would be ticked twice the next time
        }
    }

    public void Dispose() => m_objs.Clear();
}
