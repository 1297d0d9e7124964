namespace Harbour.Engine;

/// <summary>Plays clips of the model beside it by their names, without a machine. Switched off it stands where it is.</summary>
public sealed class ClipPlayer : Component, IPoser
{
    private ModelRenderer? model;
    private PoseClip? clip;
    private float time;

    /// <summary>Plays when the component first comes to life.</summary>
    [Content]
    public string Clip { get; set; } = "";

    [Content]
    public float Speed { get; set; } = 1;

    /// <summary>A clip that doesn't begin again plays until its end.</summary>
    public bool IsPlaying => clip is not null && IsActiveAndEnabled && (clip.Loops || time < clip.Length);

    public int PoseVersion { get; private set; }

    /// <summary>Plays the default clip, or another, from its start. False when the model has none of that name.</summary>
    public bool Play(string? name = null)
    {
        if (model == null)
            model = GetComponent<ModelRenderer>();
        var shown = model == null ? null : model.Model;
        if (shown == null || shown.Clip(name ?? Clip) is not { } found)
            return false;
        (clip, time, model!.Poser) = (found, 0, this);
        PoseVersion++;
        return true;
    }

    void IPoser.Write(Pose pose) => clip?.Sample(time, pose);

    protected internal override void OnCreated()
    {
        if (Clip.Length > 0)
            Play();
    }

    protected internal override void OnFrame()
    {
        if (!IsPlaying)
            return;
        time += Time.Delta * Speed;
        PoseVersion++;
    }
}
