using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Loads what the heroes of the next scene are seen and heard with, and its first panels, while the loading screen shows, so
/// that neither the arrival nor the first blow stumbles.
/// </summary>
public sealed partial class PreloadManager : MonoSingleton<PreloadManager>
{
    /// <summary>Who appears in the next scene. Places may be empty.</summary>
    public List<HeroData?> heroDatas = [];

    private List<string> monsterResPath = [];

    /// <summary>The next scene's heroes are ready.</summary>
    public bool IsLoaded { get; private set; }

    /// <summary>How much of the way is done, from 0 to 1.</summary>
    public float Share { get; private set; }

    /// <summary>Begins anew: another scene is on its way.</summary>
    public new void Init() => (IsLoaded, Share) = (false, 0);

    protected override void OnCreated()
    {
        base.OnCreated();
        EventManager.Instance.AddListener<EventLoadSceneProgressBiggerThan50>(OnEventLoadSceneProgressBiggerThan50);
    }

    protected override void OnDestroyed()
    {
        EventManager.Instance.RemoveListener<EventLoadSceneProgressBiggerThan50>(OnEventLoadSceneProgressBiggerThan50);
        base.OnDestroyed();
    }

    private void OnEventLoadSceneProgressBiggerThan50(EventLoadSceneProgressBiggerThan50 e) => ExecuteSave();

    /// <summary>Only while the loading screen is up: later it would disturb.</summary>
    private void ExecuteSave()
    {
        if (SceneManage.Instance.SceneID != EnumSceneID.UILoading)
            return;
        heroDatas = [.. ChooseHeroes(Global.mCurSceneType)];
        monsterResPath = BattleKind.Of(Global.mCurSceneType).IsMatch ? GetMonsterResPath(DuelMonsters) : [];
        if (Target == GameLibrary.UI_Major)
            NPCManager.ReadAhead();
        StartRoutine(Save());
    }

    private IEnumerator Save()
    {
        for (var i = 0; i < heroDatas.Count; i++)
        {
            if (heroDatas[i] is not { } hero)
                continue;
            foreach (var path in GetHeroEffects(hero))
                EffectPool.Instance.PreLoad(path);
            yield return null;
            Share = (i + 1f) / (heroDatas.Count + 1);
        }

        foreach (var path in monsterResPath)
            EffectPool.Instance.PreLoad(path);
        foreach (var panel in SceneManage.Instance.GetBaseUI(SceneManage.Instance.GetSceneID(Target)) ?? [])
            ResourceManager.Instance.LoadAsync<SceneObject>(GUIManager.GetPrefabPathFromKey(panel), null);
        do
            yield return null;
        while (EffectPool.Instance.IsPreLoading);
        (IsLoaded, Share) = (true, 1);
    }
}
