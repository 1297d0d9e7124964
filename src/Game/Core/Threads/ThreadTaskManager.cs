using System.Collections.Concurrent;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something to do with one argument.</summary>
public delegate void ThreadTaskFunc(object? data);

/// <summary>Work for the worker, and what the main thread does once it is finished.</summary>
public sealed class ThreadTaskRequestData
{
    /// <summary>Names the work in the log.</summary>
    public string requestTaskType = "";
    public ThreadTaskFunc? requestExecutTaskFunc;
    public object? requestExecutTaskMethodParams;
    public ThreadTaskFunc? executTaskFinishCall;
    public object? executTaskFinishCallParams;
}

/// <summary>
/// Does tasks one after another beside the main thread, which takes back one finished task a frame. A task that fails is
/// logged and counts as finished.
/// </summary>
public sealed class ThreadTaskManager : MonoSingleton<ThreadTaskManager>
{
    private readonly ConcurrentQueue<ThreadTaskRequestData> finishedRequest = new();
    private readonly Queue<ThreadTaskRequestData> requestQueue = new();
    private bool isWorking;

    public void AddTaskRequest(
        ThreadTaskFunc? func, object? fdata, string taskName, ThreadTaskFunc? finishCall, object? finishCallData) =>
        AddTaskRequest(new ThreadTaskRequestData
        {
            requestTaskType = taskName,
            requestExecutTaskFunc = func,
            requestExecutTaskMethodParams = fdata,
            executTaskFinishCall = finishCall,
            executTaskFinishCallParams = finishCallData,
        });

    /// <summary>May be called from any thread.</summary>
    public void AddTaskRequest(ThreadTaskRequestData data)
    {
        lock (requestQueue)
        {
            requestQueue.Enqueue(data);
            if (isWorking)
                return;
            isWorking = true;
        }

        Jobs.Run(Work);
    }

    public void ProcessFinishedRequest()
    {
        if (finishedRequest.TryDequeue(out var request))
            request.executTaskFinishCall?.Invoke(request.executTaskFinishCallParams);
    }

    protected override void OnFrame() => ProcessFinishedRequest();

    private void Work()
    {
        while (Next() is { } request)
        {
            try
            {
                request.requestExecutTaskFunc?.Invoke(request.requestExecutTaskMethodParams);
            }
            catch (Exception exception)
            {
                Log.Error($"ExecuteTask type:{request.requestTaskType} Error, ErrorMsg:    {exception.Message}");
            }

            finishedRequest.Enqueue(request);
        }
    }

    private ThreadTaskRequestData? Next()
    {
        lock (requestQueue)
        {
            isWorking = requestQueue.TryDequeue(out var request);
            return request;
        }
    }
}
