using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets a mount or a pet be heard: its movements ask for sounds by name.</summary>
public class MountAndPetMotion : Component
{
    /// <summary>Its row in the table of mounts or of pets.</summary>
    public int nodeId;
    public MountAndPet mCwType;
    public Animator? ani;
    public UIMountNode? mountNode;
    public PetNode? petNode;
    public string mSoundPath = "";
    public Pet_AI? mPetAI;

    /// <summary>To whom it belongs; on the showcase it belongs to nobody.</summary>
    public CharacterState? cs;

    public void Init(int nodeId, MountAndPet type)
    {
        (this.nodeId, mCwType, mSoundPath) = (nodeId, type, "");
        petNode = type == MountAndPet.Pet ? Tables.Row<PetNode>(nodeId) : null;
        mountNode = type == MountAndPet.Mount ? Tables.Row<UIMountNode>(nodeId) : null;
    }

    public virtual void PlayMusic(string name)
    {
        if (string.IsNullOrEmpty(name))
            return;
        mSoundPath = GetSoundPathByType(name);
        if (mSoundPath.Length > 0)
            AudioController.Instance.PlayMusic(0, 3, mSoundPath, null, true);
    }

    public virtual void StopMusic()
    {
        mSoundPath = GetSoundPathByType("");
        if (mSoundPath.Length > 0)
            AudioController.Instance.StopUISound();
    }

    /// <summary>The whole path of one of its sounds; empty when it can't be heard now.</summary>
    public string GetSoundPathByType(string soundName)
    {
        GetMountAndPetMaster();
        var icon = mCwType == MountAndPet.Pet ? petNode?.icon_name : mountNode?.icon_name;
        var isOwned = mCwType == MountAndPet.Pet ? mPetAI != null : cs != null;
        return icon == null || (isOwned && !CheckCanPlay()) ? "" : $"{GameLibrary.Resource_Sound}{icon}/{soundName}";
    }

    /// <summary>Only the player's own companion is heard, and not behind a whole page.</summary>
    public bool CheckCanPlay() => cs != null && cs == CharacterManager.playerCS && !Control.HasFullScreenUIActive();

    protected override void OnCreated()
    {
        ani = GetComponent<Animator>();
        Init(nodeId, mCwType);
    }

    private void GetMountAndPetMaster()
    {
        if (mCwType == MountAndPet.Pet && mPetAI == null)
        {
            mPetAI = GetComponent<Pet_AI>();
            cs = mPetAI.Alive()?.master;
        }
        else if (mCwType == MountAndPet.Mount && cs == null)
        {
            cs = Object.GetComponentBelow<CharacterState>();
        }
    }
}

/// <summary>A movement during which a mount or pet may be heard: leaving it ends the sound.</summary>
public sealed class MountAndPetState : StateBehaviour
{
    private MountAndPetMotion? pm;

    public override void OnEnter(Animator animator, StateInfo state, int layer) => Find(animator);

    public override void OnExit(Animator animator, StateInfo state, int layer)
    {
        Find(animator);
        pm.Alive()?.StopMusic();
    }

    private void Find(Animator animator)
    {
        if (pm == null)
            pm = animator.GetComponent<MountAndPetMotion>();
    }
}

/// <summary>The scene in which mounts are shown: it opens the stables.</summary>
public sealed class ShowPetAndMountSceneMgr : Component
{
    public SceneObject? parentObj;

    protected override void OnStarted()
    {
        Game.SetParent(parentObj);
        Control.ShowGUI(UIPanelID.UIPetAndMountPanel, EnumOpenUIType.Fullscreen, false, null);
        Control.HideGUI(UIPanelID.UILogin);
    }
}
